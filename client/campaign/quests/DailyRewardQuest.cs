namespace Korvo.Game.Quests;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>A quest that is shown as a chest.</summary>
public sealed class DailyRewardQuest(ItemFactory itemFactory, NotificationController notificationController)
    : BaseQuest(itemFactory, notificationController)
{
    [Unused]
    public string ChestIcon => "chest_01_border";

    [Unused]
    public string NotCompleteIcon => "chest_01";

    /// <summary>The chest that takes least comes first.</summary>
    public override int CompareTo(BaseQuest other)
    {
        if (other is not DailyRewardQuest)
            return base.CompareTo(other);
        int order = QuestRequiredCount.CompareTo(other.QuestRequiredCount);
        return order != 0 ? order : string.CompareOrdinal(Id, other.Id);
    }

    public sealed class DailyRewardFactory : Factory<DailyRewardQuest>;
}
