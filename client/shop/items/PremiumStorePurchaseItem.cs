namespace Korvo.Game.Shop.Items;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Payment;

/// <summary>A premium account for a number of days.</summary>
public sealed class PremiumStorePurchaseItem(PremiumStore record, VantorProduct product, ItemContext context)
    : ExternalStorePurchaseItem(record, product, context)
{
    public override ItemType ItemType => ItemType.PREMIUM;
    public override Color Color => _context.UISettings.GetPremiumColor(ItemType.PREMIUM);

    [Unused]
    public long PremiumDuration { get; } = GetPremiumDays(record);

    /// <summary>
    /// Returns the days of premium among the rewards. The rewards contain them in minutes. If there are several
    /// entries, only the last one counts. Super premium always includes the same duration of premium.
    /// </summary>
    internal static long GetPremiumDays(PremiumStore record)
    {
        if (record.Reward?.FindLast(reward => reward.Type == ItemType.PREMIUM) is { } time)
            return time.Value / (24 * 60);
        VantorLog.LogError(LogCategory.UI, $"There is no premium in {record.StoreKey} item!");
        return 0;
    }

    protected override void CreateReward(List<ShortItemDto> records, List<ItemBase> items)
    {
        items.AddRange(CreateItems(_context.Factory, records));
        foreach (var premium in items.OfType<PremiumAccountItem>())
            premium.Color = Color;
    }

    public sealed class PremiumStoreItemFactory : Factory<PremiumStore, VantorProduct, PremiumStorePurchaseItem>;
}
