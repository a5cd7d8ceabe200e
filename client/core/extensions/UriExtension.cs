namespace Korvo.Extensions;

public static class UriExtension
{
    /// <summary>Joins two parts of an address with exactly one slash.</summary>
    public static string Combine(string uri1, string uri2) => uri1.TrimEnd('/') + "/" + uri2.TrimStart('/');
}
