/*
 * Gathers fields and files through calls that can be chained, in lists that keep their order and
 * repeated names, until Encode builds a new body from them.
 */
using System.Net.Http.Headers;

namespace Hubbub.Engine.Services;

/// <summary>The body of a POST. It is URL-encoded; with a file in it, it becomes multipart.</summary>
public sealed class HttpForm
{
    private readonly List<KeyValuePair<string, string>> _fields = [];
    private readonly List<(string Field, string? Name, byte[] Content)> _files = [];

    public HttpForm Add(string field, string value)
    {
        _fields.Add(new(field, value));
        return this;
    }

    /// <summary>
    /// The array is kept, not copied, so it must stay unchanged until the request has been sent.
    /// </summary>
    public HttpForm AddFile(string field, string? name, byte[] content)
    {
        _files.Add((field, name, content));
        return this;
    }

    internal HttpContent Encode()
    {
        if (_files.Count == 0)
            return new FormUrlEncodedContent(_fields);
        var parts = new MultipartFormDataContent();
        foreach (var (field, value) in _fields)
            parts.Add(new StringContent(value), field);
        foreach (var (field, name, content) in _files)
        {
            var part = new ByteArrayContent(content) { Headers = { ContentType = new MediaTypeHeaderValue("application/octet-stream") } };
            // The overload with a file name throws on null, so a nameless file goes in without
            // one.
            if (name == null)
                parts.Add(part, field);
            else
                parts.Add(part, field, name);
        }
        return parts;
    }
}
