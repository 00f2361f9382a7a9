#include "engine/Label.h"

#include <algorithm>

#include "engine/Loop.h"
#include "engine/Numbers.h"
#include "engine/Text.h"

// A sign that no keyboard has stands for "<" and is shown as one, so nothing in the text can begin a tag.
Literal::Literal(std::string_view text) : escaped(text) {
    std::replace(escaped.begin(), escaped.end(), '<', TextLayout::LiteralBracket);
}

TextArgument::TextArgument(const Literal& text) : value(text.escaped) {}

std::string Label::LastWord() const {
    const size_t dot = _text.rfind('.');
    if (_isLiteral || _text.find_first_of(" <") != std::string::npos) return {};
    return dot == std::string::npos ? _text : _text.substr(dot + 1);
}

void Label::LanguageChanged() {
    Loop::Root().Each<Text>([](Text& text) { text.Refresh(); });
}
