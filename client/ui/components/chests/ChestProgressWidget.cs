/*
 * Redraws all its images from the ladder storage when either of two ladder messages arrives; the
 * messages are only triggers, and their content is not read. Started subscribes and draws once,
 * and Destroyed removes the same handlers.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Ladder;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Shows the player's progress towards the ladder's next chest, with a marker for each win. During the calibration
/// battles, shows a marker for each of them instead.
/// </summary>
public sealed class ChestProgressWidget : Component
{
    [Authored("markers")]
    List<Image> _markerItems = [];

    [Authored("chest")]
    Image _chest;

    [Authored("league")]
    Image _league;

    LadderStorage _ladderStorage;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(LadderStorage ladderStorage, UIMessenger uiMessenger)
    {
        _ladderStorage = ladderStorage;
        _uiMessenger = uiMessenger;
    }

    protected override void Started()
    {
        _uiMessenger.Subscribe(LADDER_UPDATED, UpdateAllIcons);
        _uiMessenger.Subscribe(LADDER_CHEST_UPDATED, UpdateAllIcons);
        UpdateAllIcons(null);
    }

    protected override void Destroyed()
    {
        _uiMessenger.Unsubscribe(LADDER_UPDATED, UpdateAllIcons);
        _uiMessenger.Unsubscribe(LADDER_CHEST_UPDATED, UpdateAllIcons);
    }

    void UpdateAllIcons(UIMessage message)
    {
        var player = _ladderStorage.LadderPlayerData;
        bool isPlaying = player.CalibrationState == AccountLadderState.PLAYING;
        // Every state other than PLAYING is treated as calibration and shows the league image.
        _chest.Enabled = isPlaying;
        _league.Enabled = !isPlaying;

        // Markers fill from the start of the list: a count of 3 enables those at index 0 to 2. A
        // count beyond the list enables them all.
        int markerCount = isPlaying ? player.ChestWinsCount.Value : player.CalibrationBattlePlayed;
        foreach (var (index, marker) in _markerItems.Index())
            marker.Enabled = index < markerCount;
    }
}
