namespace Korvo.LocalServer;

/// <summary>
/// Marks the static method that answers an HTTP address: <c>WebReply Name(GameServer server, WebRequest request)</c>.
/// An address that ends with a slash stands for everything below it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class PageAttribute(string method, string path) : Attribute
{
    public string Method => method;
    public string Path => path;
}
