/*
 * Wraps a mastery reward for MasteringSideNotificationWidget, which reads the upgrade and the item
 * from it.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Rewards;

/// <summary>The player has reached the next mastery level of a recipe.</summary>
public sealed class MasteringSideNotificationData : BaseSideNotificationData
{
    public MasteringSideNotificationData(
        CraftNotificationType type,
        MasteringRewardData reward,
        ItemFactory itemFactory
    )
        : base(type, itemFactory)
    {
        // The reward and its current upgrade must not be null. The widget takes its text from the
        // upgrade again, not from this property.
        Text = reward.CurrentRecipeUpgrade.DescriptionKey;
        MasteringRewardData = reward;
    }

    public MasteringRewardData MasteringRewardData { get; }

    public sealed class Factory : Factory<CraftNotificationType, MasteringRewardData, MasteringSideNotificationData>;
}
