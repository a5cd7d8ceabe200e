namespace Korvo.Workshop;

using System.Text;
using Korvo.Engine;

/// <summary>Replaces the operating system until it is disposed, and records the pages that the game opens.</summary>
public sealed class FakeBrowser : IPlatform, IDisposable
{
    public readonly List<string> OpenedUrls = [];
    readonly IPlatform _window = Device.Platform;

    public FakeBrowser() => Device.Platform = this;

    public string Clipboard { get; set; }
    public bool FullScreen { get; set; }

    public void ResizeWindow(int width, int height) { }

    /// <summary>If true, opening a page fails, as on a system without a browser.</summary>
    public bool IsMissing;

    public void OpenUrl(Uri url)
    {
        if (IsMissing)
            throw new System.ComponentModel.Win32Exception("No such file or directory");
        OpenedUrls.Add(url.OriginalString);
    }

    /// <summary>Fills in the sign-in page that the game has opened last, and returns the server's reply.</summary>
    /// <param name="action">The value of the button "deed" on that page: "sign-in" or "register".</param>
    public string SubmitSignInForm(
        ClientServerPair pair,
        string action,
        string name = "Ada",
        string password = "correct horse"
    )
    {
        string fields = $"name={Uri.EscapeDataString(name)}&password={Uri.EscapeDataString(password)}&deed={action}";
        byte[] form = Encoding.UTF8.GetBytes(fields);
        var reply = pair.Server.Game.HandleRequest(new("POST", new(OpenedUrls[^1]), form));
        return Encoding.UTF8.GetString(reply.Body);
    }

    public void Dispose() => Device.Platform = _window;
}
