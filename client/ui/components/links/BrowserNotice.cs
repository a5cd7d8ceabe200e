namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Tells the player where a page is that no browser has opened.</summary>
public sealed class BrowserNotice(NotificationController notifications) : IInitializable, IDisposable
{
    const float ReadingTime = 6;

    public void Initialize() => Device.UrlCopied += Show;

    public void Dispose() => Device.UrlCopied -= Show;

    void Show() => notifications.ShowToast("notifications.no_browser", seconds: ReadingTime);
}
