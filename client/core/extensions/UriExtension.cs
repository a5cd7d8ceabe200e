namespace Korvo.Extensions;

/// <summary>Joins the parts of an address.</summary>
public static class UriExtension
{
    /// <summary>Exactly one slash stands between the two.</summary>
    public static string Combine(string uri1, string uri2) => uri1.TrimEnd('/') + "/" + uri2.TrimStart('/');
}
