namespace Korvo.LocalServer;

using System.Text;
using Microsoft.AspNetCore.WebUtilities;

/// <summary>An HTTP request, from a socket or a test.</summary>
public sealed record WebRequest(string Method, Uri Url, byte[]? Body)
{
    public string Path { get; } = Uri.UnescapeDataString(Url.AbsolutePath);

    /// <summary>The browser's copy of <see cref="WebReply.SessionSecret"/>, or null.</summary>
    public string? SessionSecret { get; init; }

    /// <summary>The browser's copy of <see cref="WebReply.BrowserSecret"/>, or null.</summary>
    public string? BrowserSecret { get; init; }

    /// <summary>The languages that the browser accepts, the preferred one first.</summary>
    public List<string> Languages { get; init; } = [];

    /// <summary>A value from the query of the address, or null.</summary>
    public string? GetQueryValue(string key) => ParseValue(Url.Query, key);

    /// <summary>A field of the submitted form, or null.</summary>
    public string? GetFormValue(string key) => ParseValue(Encoding.UTF8.GetString(Body ?? []), key);

    static string? ParseValue(string pairs, string key) =>
        QueryHelpers.ParseQuery(pairs).TryGetValue(key, out var value) ? value.ToString() : null;

    /// <exception cref="Refusal">The body has an invalid format.</exception>
    public T ReadJson<T>()
        where T : class
    {
        T? record;
        try
        {
            record = Json.Read<T>(Encoding.UTF8.GetString(Body ?? []));
        }
        catch (Exception)
        {
            record = null;
        }
        // Only programs send such requests, so the error needs no text in the player's language.
        return record ?? throw new Refusal("The request could not be read.");
    }
}
