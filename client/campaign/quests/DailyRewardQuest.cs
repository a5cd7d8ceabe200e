/*
 * Orders reward chests by required count, and takes its state, rewards and completion message from
 * BaseQuest.
 */
namespace Korvo.Game.Quests;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

public sealed class DailyRewardQuest(ItemFactory itemFactory, NotificationController notificationController)
    : BaseQuest(itemFactory, notificationController)
{
    [Unused]
    public string ChestIcon => "chest_01_border";

    [Unused]
    public string NotCompleteIcon => "chest_01";

    /// <summary>Sorts the chests by their requirements. The chest that is easiest to get comes first.</summary>
    public override int CompareTo(BaseQuest other)
    {
        if (other is not DailyRewardQuest)
            return base.CompareTo(other);
        // A chest that needs 20 comes before one that needs 50, even if only the second is
        // completed.
        int order = QuestRequiredCount.CompareTo(other.QuestRequiredCount);
        // List.Sort is unstable, so chests with equal requirements need the id for a fixed order.
        return order != 0 ? order : string.CompareOrdinal(Id, other.Id);
    }

    public sealed class DailyRewardFactory : Factory<DailyRewardQuest>;
}
