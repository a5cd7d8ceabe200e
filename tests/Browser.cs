namespace Korvo.Tests;

using Korvo.Engine;

/// <summary>Stands in for the system while it lives, and notes the pages that the game opens.</summary>
sealed class Browser : IPlatform, IDisposable
{
    public readonly List<string> Opened = [];
    readonly IPlatform _window = Device.Platform;

    public Browser() => Device.Platform = this;

    public string Clipboard { get; set; }
    public bool FullScreen { get; set; }

    public void ResizeWindow(int width, int height) { }

    /// <summary>The system knows no browser.</summary>
    public bool IsMissing;

    public void OpenUrl(Uri url)
    {
        if (IsMissing) throw new System.ComponentModel.Win32Exception("No such file or directory");
        Opened.Add(url.OriginalString);
    }

    public void Dispose() => Device.Platform = _window;
}
