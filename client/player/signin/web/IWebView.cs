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

/// <summary>A page, how it is shown, and who hears of it.</summary>
public sealed class WebViewPage
{
    public string Url;
    public string UserAgent;
    public Vector2 Size;
    public bool IsPortrait;
    public Color? BackColor;

    /// <summary>The player has closed it, at this address.</summary>
    public Action<string> Closed;

    /// <summary>An address has been loaded, with this HTTP status.</summary>
    public Action<string, int> Loaded;

    /// <summary>The page says something to the game.</summary>
    public Action<string> MessageReceived;
}

/// <summary>A desktop has none: its pages open in the system's browser.</summary>
public sealed class NoWebView : IWebView
{
    public bool IsSupported => false;

    public void Open(WebViewPage page) { }

    public void Close() { }
}
