/*
 * Listens for updates of the player's ladder data between Initialize and Dispose, and rebuilds its
 * notifications from LadderStorage each time.
 */
namespace Korvo.Game.Ladder;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Marks the arena with a badge while the player can still win a chest there today.</summary>
public sealed class PvPChestNotificationSource(LadderController ladderController, LadderStorage ladderStorage)
    : NotificationSource,
        IInitializable
{
    public void Initialize() => ladderController.OnPlayerLadderDataUpdated += RecreateNotification;

    public override void Dispose() => ladderController.OnPlayerLadderDataUpdated -= RecreateNotification;

    public override void RecreateNotification()
    {
        // Starting from an empty list keeps repeated updates from adding a second badge.
        _notifications.Clear();
        var player = ladderStorage.LadderPlayerData;
        if (player is { CalibrationState: AccountLadderState.PLAYING, IsChestDailyLimitsReached: false })
            _notifications.Add(CreateForAll(NotificationBadgeType.PVP_CHEST));
        // Also runs with an empty list, so that the badge can disappear once the daily limit is
        // reached.
        ExecuteUpdate();
    }
}
