/*
 * Joins a server record, its two purchasable halves and the visual config into one object for
 * display. Most properties read through to the record or config, while the start time is handed
 * over separately through InitStartOfferTime.
 */
namespace Korvo.Game.Shop;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Shop.Items;
using Korvo.Settings.Content;

/// <summary>Two offers that are shown together. The player can only buy one of them.</summary>
public sealed class DoubleOfferItem
{
    readonly DoubleOffer _serverData;
    readonly DoubleOfferConfig _offerConfig;

    public DoubleOfferItem(
        DoubleOffer record,
        OfferStorePurchaseItem left,
        OfferStorePurchaseItem right,
        SpecialReactiveProperty<ClientConfigs> clientConfigs
    )
    {
        _serverData = record;
        OfferLeft = left;
        OfferRight = right;
        // Must follow the assignment of _serverData, because VisualId reads it. The config is
        // looked up once, so later changes to clientConfigs do not reach this item.
        _offerConfig = clientConfigs.Value.DoubleOffersConfig.GetConfigOrDefault(VisualId);
    }

    public OfferStorePurchaseItem OfferLeft { get; }
    public OfferStorePurchaseItem OfferRight { get; }
    public string VisualId => _serverData.VisualId;
    public string OfferUID => _serverData.OfferUID;
    public int SortOrder => _serverData.SortOrder;
    public long EndTime => _serverData.EndTime;
    public long StartTime { get; private set; }
    /// <summary>
    /// Until InitStartOfferTime is called, this is computed with a start time of 0.
    /// </summary>
    public int TimeLeft => OfferTime.SecondsLeft(StartTime, EndTime);

    [Unused]
    public string PromoBack => _offerConfig.PromoBack;
    /// <summary>
    /// The interpolation turns null into an empty string.
    /// </summary>
    public string CharacterIcon => $"{_offerConfig.CharacterIcon}";

    [Unused]
    public string TimerIcon => $"{_offerConfig.TimerIcon}";

    [Unused]
    public string LeftHeaderIcon => $"{_offerConfig.HeaderLeft}";

    [Unused]
    public string RightHeaderIcon => $"{_offerConfig.HeaderRight}";

    [Unused]
    public string RewardLeftBackIcon => $"{_offerConfig.RewardBackLeft}";

    [Unused]
    public string RewardRightBackIcon => $"{_offerConfig.RewardBackRight}";

    public void InitStartOfferTime(long startDate) => StartTime = startDate;

    /// <summary>
    /// Left comes before right; both have the same type, so the compiler would not notice a swap.
    /// </summary>
    public sealed class DoubleOfferItemFactory
        : Factory<DoubleOffer, OfferStorePurchaseItem, OfferStorePurchaseItem, DoubleOfferItem>;
}
