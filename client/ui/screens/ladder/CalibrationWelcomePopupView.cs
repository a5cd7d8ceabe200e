namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Explains the ladder before the player's first battle there.</summary>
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

    /// <summary>Makes <see cref="PvPScreenView"/> search for an opponent when this popup has closed.</summary>
    public void FindOpponent() => _cache.AddCacheData(UIConst.IS_NEED_START_PVP_SEARCH, true);

    public void TellNoFood() => _notifications.ShowToast("error_no_food");
}
