/*
 * Keeps each achievement once, as the same object in a dictionary for lookup by id and in a list
 * for display. Server records and successful claims both change the items first and then go
 * through OnAchievementsChanged, which sorts the list and tells the UI. New items must be added to
 * both collections, or a later record would not find its item or the screen would not show it.
 */
namespace Korvo.Game.Achievements;

using Korvo.Core.DataProvider;
using Korvo.ErrorService;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The player's achievements. Those with a reward to collect come first.</summary>
[DataRoot("AchievementsStorage")]
public sealed class AchievementsStorage(
    AchievementItem.Factory achievementFactory,
    RemoteCommunication remoteCommunication,
    UIMessenger uiMessenger
)
{
    readonly Dictionary<string, AchievementItem> _dataMap = [];

    public List<AchievementItem> AchievementItems { get; } = [];
    public bool IsAnyReady => AchievementItems.Exists(item => item.IsNeedShowGlow);

    /// <summary>Updates the achievements that the record contains. Other achievements do not change.</summary>
    public void UpdateData(AchievementsDto dto)
    {
        foreach (var record in dto.Achievements ?? [])
        {
            // A null key would make the dictionary lookup throw.
            if (record.Id == null)
                continue;
            if (_dataMap.TryGetValue(record.Id, out var known))
            {
                // Updates the existing object in place, so references to it that are held
                // elsewhere stay valid.
                known.Update(record);
            }
            else
            {
                var item = achievementFactory.Create(record);
                _dataMap.Add(record.Id, item);
                AchievementItems.Add(item);
            }
        }
        OnAchievementsChanged();
    }

    /// <summary>
    /// FindIndex gives -1 for an unknown achievement, which becomes 0, so a result of 0 does not
    /// prove that the item is in the list.
    /// </summary>
    [Unused]
    public int GetAchievementIndex(AchievementItem achievementItem) =>
        Math.Max(0, AchievementItems.FindIndex(item => item.Id == achievementItem.Id));

    /// <param name="onTakeComplete">Called with true if the player has received the reward.</param>
    public void TakeAchievement(AchievementItem achievementItem, Action<bool> onTakeComplete) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.take_achievement,
            new SimpleStringDto { Data = achievementItem.Id },
            reply =>
            {
                bool isTaken = reply.Error == ServerError.OK;
                if (isTaken)
                {
                    // Usually, the server's record has already arrived and marks the reward as taken.
                    if (!achievementItem.IsRewardTaken)
                        achievementItem.MarkTaken();
                    // Runs after the item is marked, since the sort depends on that state, and
                    // before the callback, which therefore finds the list in its new order. A
                    // refusal leaves both the item and the order unchanged.
                    OnAchievementsChanged();
                }
                else
                {
                    VantorLog.LogError(LogCategory.UI, $"The achievement was refused: {reply.Error}");
                    Error.ShowError(reply.Error);
                }
                onTakeComplete?.Invoke(isTaken);
            }
        );

    void OnAchievementsChanged()
    {
        // Sorts in place, so the position of an item can change with each update; the event is
        // raised only once the new order is complete.
        AchievementItems.Sort();
        uiMessenger.Raise(ACHIEVEMENTS_UPDATED);
    }
}
