/*
 * Carries the doubled item and a text that is translated once, in the constructor, so a later
 * change of language does not reach it. Both CraftSideNotificationWidget and
 * MasteringSideNotificationWidget can show it.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>An investment has doubled a reward.</summary>
public sealed class GrindDoubleRewardNotificationData : BaseSideNotificationData
{
    public GrindDoubleRewardNotificationData(CraftNotificationType type, ItemBase item, ItemFactory itemFactory)
        : base(type, itemFactory)
    {
        Text = InvestmentEffectKey.Translate();
        Item = item;
    }

    public ItemBase Item { get; }

    public sealed class Factory : Factory<CraftNotificationType, ItemBase, GrindDoubleRewardNotificationData>;
}
