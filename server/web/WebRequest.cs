namespace Korvo.LocalServer;

using System.Text;
using Microsoft.AspNetCore.WebUtilities;

/// <summary>An HTTP request, whatever carried it here.</summary>
public sealed record WebRequest(string Method, Uri Url, byte[]? Body)
{
    public string Path { get; } = Uri.UnescapeDataString(Url.AbsolutePath);

    /// <summary>What the browser has been given by <see cref="WebReply.Visit"/>, or null.</summary>
    public string? Visit { get; init; }

    /// <summary>What the browser has been given by <see cref="WebReply.Browser"/>, or null.</summary>
    public string? Browser { get; init; }

    /// <summary>The languages that the browser asks for, the one that it likes best first.</summary>
    public List<string> Languages { get; init; } = [];

    /// <summary>A value of the address's query, or null.</summary>
    public string? Query(string key) => Value(Url.Query, key);

    /// <summary>A field of the form that was sent, or null.</summary>
    public string? Form(string key) => Value(Encoding.UTF8.GetString(Body ?? []), key);

    static string? Value(string pairs, string key) =>
        QueryHelpers.ParseQuery(pairs).TryGetValue(key, out var value) ? value.ToString() : null;

    /// <exception cref="Refusal">The body is no such record.</exception>
    public T Read<T>()
        where T : class
    {
        try
        {
            return Json.Read<T>(Encoding.UTF8.GetString(Body ?? [])) ?? throw new InvalidDataException();
        }
        catch (Exception)
        {
            throw new Refusal("The request could not be read.");
        }
    }
}
