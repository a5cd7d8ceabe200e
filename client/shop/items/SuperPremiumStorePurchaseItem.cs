/*
 * Represents super premium in the shop and tints its premium account rewards. The group id alone
 * decides whether it is an upgrade, and this in turn selects the colour that CreateReward applies.
 */
namespace Korvo.Game.Shop.Items;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Payment;

/// <summary>A super premium account for a number of days, or the upgrade to it from premium.</summary>
public sealed class SuperPremiumStorePurchaseItem(PremiumStore record, VantorProduct product, ItemContext context)
    : ExternalStorePurchaseItem(record, product, context)
{
    const string Upgrade = "premium_upgrade";
    static readonly Color DefaultColor = Color.Parse("6C3823");

    public override ItemType ItemType => ItemType.SUPER_PREMIUM;
    public override Color Color =>
        IsUpgrade ? _context.UISettings.GetPremiumColor(ItemType.SUPER_PREMIUM) : DefaultColor;

    /// <summary>
    /// Counts the minutes of the PREMIUM reward, not of a SUPER_PREMIUM one. Full days are kept:
    /// 10080 minutes give 7 and 10000 give 6. Without such a reward it is 0.
    /// </summary>
    [Unused]
    public long PremiumDuration { get; } = PremiumStorePurchaseItem.GetPremiumDays(record);
    public bool IsUpgrade => GroupId == Upgrade;

    protected override void CreateReward(List<ShortItemDto> records, List<ItemBase> items)
    {
        items.AddRange(CreateItems(_context.Factory, records));
        foreach (var premium in items.OfType<PremiumAccountItem>())
            premium.Color = Color;
    }

    public sealed class PremiumStoreItemFactory : Factory<PremiumStore, VantorProduct, SuperPremiumStorePurchaseItem>;
}
