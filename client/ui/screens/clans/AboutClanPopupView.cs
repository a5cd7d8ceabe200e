/*
 * Sends a request to join the clan that was selected elsewhere and left in the shared cache. The
 * window holds no clan itself, so JoinClan reads the cache when it is called and does nothing if
 * the cache has none.
 */
namespace Korvo.UI.Windows;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows the public information about a clan, and lets the player join it.</summary>
public sealed class AboutClanPopupView : BaseWindow
{
    CacheDataController _cache;
    ClansController _clans;
    NotificationController _notifications;
    Player _player;

    [Inject]
    void Construct(
        CacheDataController cache,
        ClansController clans,
        NotificationController notifications,
        Player player
    )
    {
        _cache = cache;
        _clans = clans;
        _notifications = notifications;
        _player = player;
    }

    public void JoinClan()
    {
        var clan = _cache.GetData<BaseClanEntity>(UIConst.SELECTED_CLAN_ENTITY);
        if (clan == null)
            return;

        var showToast = _notifications.CreateSuccessToast("notifications.join_clan_request_sent");
        _clans.JoinClan(
            new() { ClanId = clan.ClanId, Candidate = _player.ID },
            error =>
            {
                // The toast callback gets the error, so it can tell success from failure. The
                // lists are then refreshed in both cases.
                showToast(error);
                Raise(UPDATE_CLANS_UI);
            }
        );
    }
}
