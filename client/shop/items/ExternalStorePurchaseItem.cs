namespace Korvo.Game.Shop.Items;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Payment;

/// <summary>An item that the shop sells for real money, with the matching product of the payment service.</summary>
[IsBase]
public class ExternalStorePurchaseItem : BasePurchaseItem
{
    protected readonly VantorProduct _productData;
    protected readonly PremiumStore _staticPremiumStore;

    public ExternalStorePurchaseItem(PremiumStore record, VantorProduct product, ItemContext context)
        : base(context)
    {
        _staticPremiumStore = record;
        _productData = product;
        if (record.Reward != null)
            BuildRewards(record.Reward, record.BonusReward);
        else
            VantorLog.LogError(LogCategory.PAYMENT, $"Purchase {record.StoreKey} doesn't have reward");
    }

    public override string SKU => _staticPremiumStore.StoreKey;
    public override string ItemId => _staticPremiumStore.StoreKey;
    public override string ItemIcon => Icon;
    public override string Icon => _staticPremiumStore.Icon;
    public override string GroupId => _staticPremiumStore.GroupId;
    public override string VisualId => _staticPremiumStore.VisualId;
    public override int SortOrder => _staticPremiumStore.SortOrder;
    public override bool IsHit => _staticPremiumStore.IsHit;
    public override string MainCategory => _staticPremiumStore.Category;
    public override string ItemNameLocalized => GetText(_staticPremiumStore.Name);
    public override string LocalizedDescription => GetText(_staticPremiumStore.Description);

    /// <summary>The server's record.</summary>
    public virtual PremiumStore StaticPremiumStore => _staticPremiumStore;
    public VantorProduct ProductData => _productData;

    /// <summary>The key in the app store. For the web shop, there is <see cref="XSollaKey"/>.</summary>
    public string CurrentPlatformKey => _staticPremiumStore.GoogleKey;
    public string XSollaKey => _staticPremiumStore.XSollaKey;
    public bool IsOffer => _staticPremiumStore.IsOffer;
    public float OldPriceMulti => _staticPremiumStore.OldPriceMulti;

    /// <summary>
    /// Whether the old price is higher than the current one. Differences up to 1 % are rounding errors.
    /// </summary>
    public bool IsReduced => OldPriceMulti > 1.01f;

    [Unused]
    public float OldPricePercentageMulti => OldPriceMulti * 100;

    [Unused]
    public bool IsContainBonus => BonusRewards != null;
    public List<ItemBase> RewardWithBonus => GetRewardWithBonus();
    public string OldLocalizedPrice =>
        GetPriceWithoutDiscount(_productData.Currency, _productData.PriceDecimal, (decimal)OldPriceMulti);

    /// <summary>
    /// The rewards that include a bonus, with their total counts. Without any bonus, all rewards.
    /// </summary>
    List<ItemBase> GetRewardWithBonus()
    {
        if (BonusRewards == null)
            return Rewards;

        var sums = new List<ItemBase>();
        foreach (var bonus in _staticPremiumStore.BonusReward)
        {
            // A new item, because its count is changed.
            var item = CreateItems(_context.Factory, [bonus]).FirstOrDefault();
            if (item == null)
                continue;
            var reward = Rewards?.Find(reward => reward.ItemId == bonus.Id);
            item.ItemCount += reward?.ItemCount ?? 0;
            sums.Add(item);
        }
        return sums;
    }

    /// <summary>
    /// Calculates the old price. If the current price ends in .99, the old price also ends in .99. This does not apply to
    /// languages that write prices with a comma.
    /// </summary>
    static string GetPriceWithoutDiscount(string currency, decimal price, decimal multiplier)
    {
        decimal value = decimal.Round(price * multiplier, 2);
        if (price.ToString("C", Localization.Culture).Contains(".99"))
            value = decimal.Truncate(value) + 0.99m;
        return $"{value.ToString(Localization.Culture)} {currency}";
    }

    public sealed class ExternalStoreItemFactory : Factory<PremiumStore, VantorProduct, ExternalStorePurchaseItem>;
}
