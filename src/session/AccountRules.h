#pragma once
// What names and passwords must be like. Each answers with a key of the texts that says what is wrong, and with an
// empty text when nothing is. The server has the last word.

#include <string>

namespace AccountRules {

std::string FaultOfUsername(const std::string& username);
std::string FaultOfPassword(const std::string& password);

}  // namespace AccountRules
