#include "platform/io/HttpReader.h"

#include <boost/beast/http/parser.hpp>
#include <boost/beast/http/string_body.hpp>

namespace http = boost::beast::http;

namespace {

template <class Text>
QByteArray bytesOf(const Text& text)
{
    return {text.data(), qsizetype(text.size())};
}

} // namespace

QByteArray HttpQuestion::operator[](const QByteArray& name) const
{
    QByteArrayList values;
    for (const auto& [field, value] : fields)
        if (field.compare(name, Qt::CaseInsensitive) == 0)
            values << value;
    return values.join(", ");
}

struct HttpReader::Parser : http::request_parser<http::string_body> {};

HttpReader::HttpReader(qint64 largestBody) : parser(std::make_unique<Parser>())
{
    parser->header_limit(largestHead);
    parser->body_limit(largestBody);
}

HttpReader::~HttpReader() = default;

bool HttpReader::isWhole() const
{
    return parser->is_done();
}

bool HttpReader::keepsConnection() const
{
    return parser->keep_alive();
}

qsizetype HttpReader::read(const QByteArray& bytes)
{
    qsizetype taken = hasHead() ? 0 : readHead(bytes);
    while (hasHead() && !isWhole() && status == 0 && taken < bytes.size()) {
        const qsizetype more = readMore(bytes.constData() + taken, bytes.size() - taken);
        if (more == 0)
            break;
        taken += more;
    }
    if (isWhole() && question.body.isEmpty())
        question.body = bytesOf(parser->get().body());
    return taken;
}

qsizetype HttpReader::readHead(const QByteArray& bytes)
{
    if (!bytes.contains("\r\n\r\n") && bytes.size() < largestHead)
        return 0;
    const qsizetype taken = readMore(bytes.constData(), bytes.size());
    if (!parser->is_header_done())
        return taken;

    const auto& head = parser->get();
    question.method = bytesOf(head.method_string());
    question.address = bytesOf(head.target());
    for (const auto& field : head)
        question.fields.emplace_back(bytesOf(field.name_string()), bytesOf(field.value()));
    if (!question.wantsWebSocket())
        return taken;
    if (!isWhole()) // with a body, which would be taken in place of the head
        status = 400;
    return 0;
}

qsizetype HttpReader::readMore(const char* bytes, qsizetype count)
{
    boost::beast::error_code error;
    const size_t taken = parser->put(boost::asio::buffer(bytes, size_t(count)), error);
    if (error == http::error::body_limit)
        status = 413;
    else if (error == http::error::header_limit)
        status = 431;
    else if (error && error != http::error::need_more)
        status = 400;
    return qsizetype(taken);
}
