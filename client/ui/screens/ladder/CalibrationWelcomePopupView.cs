namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Welcomes a player to the ladder before his very first battle there.</summary>
public sealed class CalibrationWelcomePopupView : BaseWindow
{
    CacheDataController _cache;
    NotificationController _notifications;

    [Inject]
    void Construct(CacheDataController cache, NotificationController notifications)
    {
        _cache = cache;
        _notifications = notifications;
    }

    /// <summary>The search begins when the popup has closed.</summary>
    public void FindOpponent() => _cache.AddCacheData(UIConst.IS_NEED_START_PVP_SEARCH, true);

    public void TellNoFood() => _notifications.ShowToast("error_no_food");
}
