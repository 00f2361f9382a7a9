#pragma once
// Why a login or a registration failed, in the player's language.

#include <string>

struct HttpResponse;

namespace AuthRefusal {

std::string OfLogin(const HttpResponse& response);
std::string OfRegistration(const HttpResponse& response);

}  // namespace AuthRefusal
