namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Another player's profile. Whoever opens it puts the player's number into the cache first.</summary>
public sealed class OtherPlayerScreenView : BaseWindow
{
    const float Patience = 3, ToastTime = 2;

    [Authored("loading")] SceneObject loadingObject;
    [Authored("profile")] SceneObject loadingCompletedObject;
    [Authored("error")] SceneObject loadingErrorObject;

    readonly ClickPause _clicks = new();
    OtherPlayerController _otherPlayerController;
    CacheDataController _cacheDataController;
    FriendsController _friendsController;
    NotificationController _notificationController;
    IDisposable _fallback;
    int _requestedId;

    [Inject]
    void Construct(
        OtherPlayerController otherPlayerController, CacheDataController cacheDataController, FriendsController friendsController,
        NotificationController notificationController) => (_otherPlayerController, _cacheDataController, _friendsController, _notificationController) =
        (otherPlayerController, cacheDataController, friendsController, notificationController);

    public override void PrepareShow()
    {
        Show(loadingObject);
        int asked = _requestedId = _cacheDataController.GetData<int>(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME);
        _fallback?.Dispose();
        _fallback = Clock.After(Patience, () => Complete(asked, null), this, unscaled: true);
        _otherPlayerController.GetOtherPlayerStatsInfo(asked, reply => Complete(asked, reply));
        base.PrepareShow();
    }

    /// <summary>An answer that comes late still takes the place of the error.</summary>
    void Complete(int asked, OtherPlayerStatisticsResultModel reply)
    {
        if (!IsAlive || asked != _requestedId) return;
        _fallback?.Dispose();
        Show(reply?.PlayerId == _requestedId ? loadingCompletedObject : loadingErrorObject);
        Raise(UPDATE_OTHER_PROFILE_UI);
    }

    void Show(SceneObject part)
    {
        foreach (var each in (SceneObject[])[loadingObject, loadingCompletedObject, loadingErrorObject]) each.SetActive(each == part);
    }

    // ---- buttons ----

    public void AddToFriend()
    {
        if (!_clicks.IsDoubleClick()) _friendsController.SendFriendRequest(_requestedId, Tell("notifications.add_request_accepted"));
    }

    public void CancelFriendRequest()
    {
        if (!_clicks.IsDoubleClick()) _friendsController.CancelSentFriendRequest(_requestedId, Tell("notifications.friend_rejected"));
    }

    Action<string> Tell(string key) => result =>
    {
        if (result == ServerError.OK) _notificationController.ShowNotification(new() { Text = key.Translate(), IsCanStack = true, ShowTime = ToastTime });
    };
}
