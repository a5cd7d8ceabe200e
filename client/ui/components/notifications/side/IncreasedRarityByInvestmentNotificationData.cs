/*
 * Pairs an item with the same investment text that GrindDoubleRewardNotificationData uses; its own
 * class is what makes CraftSideNotificationWidget choose a different first icon.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>An investment has increased the rarity of an item.</summary>
public sealed class IncreasedRarityByInvestmentNotificationData : BaseSideNotificationData
{
    public IncreasedRarityByInvestmentNotificationData(
        CraftNotificationType type,
        ItemBase item,
        ItemFactory itemFactory
    )
        : base(type, itemFactory)
    {
        Text = InvestmentEffectKey.Translate();
        Item = item;
    }

    /// <summary>
    /// CraftSideNotificationWidget accepts null here and then passes on a null icon name.
    /// </summary>
    public ItemBase Item { get; }

    public sealed class Factory : Factory<CraftNotificationType, ItemBase, IncreasedRarityByInvestmentNotificationData>;
}
