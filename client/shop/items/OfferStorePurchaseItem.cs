/*
 * Combines an offer record, its store product and the visual settings found for its VisualId into
 * one shop item. The constructor builds the main rewards and then joins them with the rewards of
 * the base class. The countdown depends on StartTime, so InitStartOfferTime has to be called
 * before TimeLeft is read.
 */
namespace Korvo.Game.Shop.Items;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Payment;
using Korvo.Settings.Content;

/// <summary>A special offer for real money, which is available for a limited time.</summary>
public sealed class OfferStorePurchaseItem : ExternalStorePurchaseItem
{
    /// <summary>
    /// Set only after the base constructor has finished, so code running there cannot use members
    /// that read this record, such as Uid.
    /// </summary>
    readonly OfferPremiumStore _offerPremiumStore;
    readonly OfferConfig _offerConfig;
    readonly PlayerAccountInfo _account;

    [Unused]
    ABTestGroupsConfig.OfferPriceData _priceABGroup;

    public OfferStorePurchaseItem(
        OfferPremiumStore record,
        VantorProduct product,
        PlayerAccountInfo account,
        ItemContext context
    )
        : base(record, product, context)
    {
        _offerPremiumStore = record;
        _account = account;
        _offerConfig = context.Looks.OffersConfig.GetConfigOrDefault(VisualId);
        CreateReward(record.PrimaryReward, MainRewards);
        // This is a copy with the main rewards first, so later changes to either list do not show
        // up in it. If Rewards is null, it holds only the main ones.
        AllRewards = [.. MainRewards, .. Rewards ?? []];
    }

    public override string Uid => _offerPremiumStore.OfferUuiD;
    public long EndTime => _offerPremiumStore.EndTime;
    public int OfferSlot => _offerPremiumStore.OfferSlot;
    public int StartCounter => _offerPremiumStore.ViewStartCounter;
    public int AllowAutoOpenCount => _offerPremiumStore.ViewAllowAutoOpenCount;
    public int ForceAutoOpenCount => _offerPremiumStore.ViewForceAutoOpenCount;

    /// <summary>
    /// Whether this is one of the two offers in a <see cref="DoubleOfferItem"/>. The shop's tabs do not show it.
    /// </summary>
    public bool IsDoubleOfferItem => _offerPremiumStore is DoubleOfferPremiumStore;
    public override bool IsHidden => IsDoubleOfferItem || string.IsNullOrEmpty(MainCategory);

    public List<ItemBase> MainRewards { get; } = [];
    public List<ItemBase> AllRewards { get; }

    [Unused]
    public bool IsShowMainRewards => MainRewards.Count > 0;

    /// <summary>The time of the shop's last update, in Unix seconds.</summary>
    public long StartTime { get; private set; }
    /// <summary>
    /// The start only decides which offset shortens the countdown. With a start of 1000 and an end
    /// of 4600, the offer lasts exactly one hour, which already counts as long. The result is never
    /// below 0.
    /// </summary>
    public int TimeLeft => OfferTime.SecondsLeft(StartTime, EndTime);

    [Unused]
    public string PromoBack => _offerConfig.PromoBack;

    [Unused]
    public string HeaderIcon => $"{_offerConfig.HeaderIcon}";
    public string CharacterIcon => $"{_offerConfig.CharacterIcon}";

    [Unused]
    public string TimerIcon => $"{_offerConfig.TimerIcon}";
    public Color TimerColor => _offerConfig.TimerColor;

    [Unused]
    public bool IsUsingPriceLocalization => _offerConfig.IsUsingPriceLocalization;

    [Unused]
    public bool IsUsingCustomText => !string.IsNullOrEmpty(_offerPremiumStore.Description);

    /// <summary>
    /// The group is looked up on first use and then kept. If none was found, the next read searches
    /// again.
    /// </summary>
    [Unused]
    public string PriceGroupId => (_priceABGroup ??= FindPriceGroup())?.GroupId;

    public void InitStartOfferTime(long startDate) => StartTime = startDate;

    /// <summary>
    /// Takes the first of the player's test groups that has price data, in the order of the
    /// account's list. Otherwise the first configured entry is used, or null if there is none.
    /// </summary>
    [Unused]
    ABTestGroupsConfig.OfferPriceData FindPriceGroup()
    {
        var groups = _context.Looks.ABTestGroupsConfig;
        return _account.ABtestGroups.Select(groups.GetOfferPriceData).FirstOrDefault(found => found != null)
            ?? groups.OfferPriceDatas.FirstOrDefault();
    }

    public sealed class OfferStorePurchaseItemFactory
        : Factory<OfferPremiumStore, VantorProduct, OfferStorePurchaseItem>;
}
