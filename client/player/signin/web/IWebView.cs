namespace Korvo.Social;

using System.Numerics;
using Korvo.Engine;

/// <summary>Shows web pages inside the game.</summary>
public interface IWebView
{
    bool IsSupported { get; }
    void Open(WebViewPage page);
    void Close();
}

/// <summary>A web page, how to show it, and callbacks for its events.</summary>
public sealed class WebViewPage
{
    public string Url;
    public string UserAgent;
    public Vector2 Size;
    public bool IsPortrait;
    public Color? BackColor;

    /// <summary>Called with the last address when the player has closed the page.</summary>
    public Action<string> Closed;

    /// <summary>Called with the address and the HTTP status when a page was loaded.</summary>
    public Action<string, int> Loaded;

    /// <summary>Called when the page has sent a message to the game.</summary>
    public Action<string> MessageReceived;
}

/// <summary>The implementation for desktops, where web pages are opened in the browser.</summary>
public sealed class NoWebView : IWebView
{
    public bool IsSupported => false;

    public void Open(WebViewPage page) { }

    public void Close() { }
}
