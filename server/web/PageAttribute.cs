namespace Korvo.LocalServer;

/// <summary>
/// Marks a static method that answers an HTTP request: <c>WebReply Name(GameServer server, WebRequest request)</c>. A
/// path that ends with a slash includes everything below it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class PageAttribute(string method, string path) : Attribute
{
    public string Method => method;
    public string Path => path;
}
