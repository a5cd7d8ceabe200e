namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The profile of another player. The code that opens it puts the player's id into the cache first. No other profile can
/// be opened from here, so the id is still there when the player comes back.
/// </summary>
public sealed class OtherPlayerScreenView : BaseWindow
{
    public const string NodeName = "OtherPlayerScreenNode";
    const float Timeout = 3;

    [Authored("loading")]
    SceneObject loadingObject;

    [Authored("profile")]
    SceneObject loadingCompletedObject;

    [Authored("error")]
    SceneObject loadingErrorObject;

    OtherPlayerController _otherPlayerController;
    CacheDataController _cacheDataController;
    FriendsController _friendsController;
    NotificationController _notificationController;
    ClansController _clansController;
    ClansStorage _clansStorage;
    Player _player;
    IDisposable _timeout;
    int _requestedId;
    bool _isLoaded;

    [Inject]
    void Construct(
        OtherPlayerController otherPlayerController,
        CacheDataController cacheDataController,
        FriendsController friendsController,
        NotificationController notificationController,
        ClansController clansController,
        ClansStorage clansStorage,
        Player player
    )
    {
        _otherPlayerController = otherPlayerController;
        _cacheDataController = cacheDataController;
        _friendsController = friendsController;
        _notificationController = notificationController;
        _clansController = clansController;
        _clansStorage = clansStorage;
        _player = player;
    }

    public override void PrepareShow()
    {
        Show(loadingObject);
        _isLoaded = false;

        int playerId = _cacheDataController.GetData<int>(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME);
        _requestedId = playerId;
        _timeout?.Dispose();
        _timeout = Clock.After(Timeout, () => Complete(playerId, reply: null), this, unscaled: true);
        _otherPlayerController.GetOtherPlayerStatsInfo(playerId, reply => Complete(playerId, reply));
        base.PrepareShow();
    }

    /// <summary>Shows the profile, or an error if there is no reply in time. A late reply replaces the error.</summary>
    void Complete(int playerId, OtherPlayerStatisticsResultModel reply)
    {
        if (!IsAlive || playerId != _requestedId)
            return;

        _timeout?.Dispose();
        _isLoaded = reply?.PlayerId == _requestedId;
        Show(_isLoaded ? loadingCompletedObject : loadingErrorObject);
        Raise(UPDATE_OTHER_PROFILE_UI);
    }

    void Show(SceneObject part) => part.ActivateOnly(loadingObject, loadingCompletedObject, loadingErrorObject);

    // ---- buttons ----

    public void AddToFriend() =>
        _friendsController.SendFriendRequest(
            _requestedId,
            _notificationController.CreateSuccessToast("notifications.add_request_accepted")
        );

    public void CancelFriendRequest() =>
        _friendsController.CancelSentFriendRequest(
            _requestedId,
            _notificationController.CreateSuccessToast("notifications.friend_rejected")
        );

    /// <summary>Invites the player to the clan. Only the leader can do this.</summary>
    public void SentClanJoinRequest()
    {
        if (_isLoaded && _clansStorage.PlayerClan is { Role: ClanRoles.LEADER } clan)
            _clansController.JoinClan(
                new()
                {
                    Inviter = _player.ID,
                    Candidate = _requestedId,
                    ClanId = clan.ClanId,
                },
                onComplete: null
            );
    }
}
