namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shows a toast when no browser could be opened, and the address of the page was copied instead.</summary>
public sealed class BrowserNotice(NotificationController notifications) : IInitializable, IDisposable
{
    const float ReadingTime = 6;

    public void Initialize() => Device.UrlCopied += Show;

    public void Dispose() => Device.UrlCopied -= Show;

    void Show() => notifications.ShowToast("notifications.no_browser", seconds: ReadingTime);
}
