/*
 * Turns one server record into what a screen needs for a request: its items, price, energy costs
 * and possible actions. The constructor builds the requested item and the price item once.
 * Availability is worked out on each read from the record, the shared energy in
 * ItemRequestsStorage and the player's items, currencies and tutorial step, so an answer can
 * change between two reads. The record's status drives the price logic: it selects the price list,
 * decides whether the price can still change and sets the cost of a rejection. These properties
 * only read state; ItemRequestsController sends the actions, with Uid to identify the request.
 */
namespace Korvo.Game.ItemRequests;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>
/// A request of a citizen or a building, who buys, sells or gives items. While it is selected, items show the price
/// that the citizen pays. Each update from the server replaces all requests by new objects.
/// </summary>
public sealed partial class ItemRequest : IBubbleShortcut
{
    /// <summary>
    /// Read again by most properties, while RequestedItem and ResultItem keep what the constructor
    /// found. Changing the record later would make ResultItem disagree with
    /// GetCorrectResultItemDto.
    /// </summary>
    readonly CityRequestClientView _serverData;
    readonly CitizenConfig _citizenVisualConfig;
    readonly ItemRequestUISettings _imageSettings;
    readonly ArtifactsStorage _artifactsStorage;
    /// <summary>
    /// Holds the energy, which all requests share. The storage takes over the new energy values
    /// before it creates the requests.
    /// </summary>
    readonly ItemRequestsStorage _itemRequestsStorage;
    readonly PlayerCurrencies _playerCurrencies;
    readonly PlayerAccountInfo _playerAccountInfo;
    readonly CraftStorage _craftStorage;

    public ItemRequest(
        CityRequestClientView serverData,
        CitizenConfig citizenVisualConfig,
        ItemFactory itemFactory,
        ArtifactsStorage artifactsStorage,
        ItemRequestsStorage itemRequestsStorage,
        SpecialReactiveProperty<UISettings> uiSettings,
        PlayerCurrencies playerCurrencies,
        PlayerAccountInfo playerAccountInfo,
        CraftStorage craftStorage,
        DynamicConfig config
    )
    {
        // Must be set before ResultItem is built, because GetCorrectResultItemDto reads the status
        // and the prices from this field.
        _serverData = serverData;
        _citizenVisualConfig = citizenVisualConfig;
        _artifactsStorage = artifactsStorage;
        _itemRequestsStorage = itemRequestsStorage;
        _playerCurrencies = playerCurrencies;
        _playerAccountInfo = playerAccountInfo;
        _craftStorage = craftStorage;
        CitizenFigure = config.CitizenTemplates.Find(citizen => citizen.Id == serverData.CitizenId)?.FullGrowthIcon;
        // Null while the UI settings have no value. The appearance properties then fall back to
        // empty texts, null, white or false.
        _imageSettings = uiSettings.Value?.GetItemRequestSettings(serverData.imageTop);
        // The pattern also covers a missing list, an empty list and a null first entry;
        // RequestedItem is then null. Further entries are ignored.
        RequestedItem = serverData.Request is [{ } requested, ..] ? itemFactory.GetItem(requested) : null;
        ResultItem = GetCorrectResultItemDto is { } price ? itemFactory.GetItem(price) : null;
    }

    public ItemBase RequestedItem { get; }

    /// <summary>The current price; null for a gift.</summary>
    public ItemBase ResultItem { get; }

    public string Uid => _serverData.Uid;
    /// <summary>
    /// The key under which ItemRequestsStorage keeps the request. Records without it are dropped
    /// there.
    /// </summary>
    public string TargetId => _serverData.TargetId;
    public ItemRequestType ItemRequestType => _serverData.RequestType;
    public float CostMultiplier => _serverData.RequestCostMultiplier;
    /// <summary>
    /// Comes from the record's flag and not from Count. A buy request for 3 items without this flag
    /// still offers price buttons and is still sent as a deal for several items.
    /// </summary>
    public bool IsRequestForManyItems => _serverData.IsFromCraft;

    [Unused]
    public bool GetIsRequestFormManyItems => IsRequestForManyItems;

    [Unused]
    public bool GetIsItemReplaced => _serverData.IsReplaced;

    public bool IsBubbleShowed() => true;

    public string GetTargetId() => TargetId;

    // ---- appearance ----

    public string CitizenId => _citizenVisualConfig?.Id ?? "";

    /// <summary>The image of the whole citizen, from head to foot.</summary>
    public string CitizenFigure { get; }
    public string CitizenName => _citizenVisualConfig?.Name.Translate() ?? "";

    [Unused]
    public ContentReference CitizenIconBubble => _citizenVisualConfig?.BubleIcon;

    [Unused]
    public ContentReference CitizenIcon => _citizenVisualConfig?.IconSmall;
    public ContentReference CitizenIconWithoutBorder => _citizenVisualConfig?.IconSmallWithoutBorder;

    [Unused]
    public ContentReference CitizenIconMedium => _citizenVisualConfig?.Icon;

    /// <summary>
    /// The interpolation turns a missing image into an empty text, so this is never null.
    /// </summary>
    public string MainBackground => $"{_imageSettings?.MainBackground}";
    public string TopBackground => $"{_imageSettings?.TopBackground}";
    public string ImageTop => $"{_imageSettings?.WidgetBackground}";
    public string BubbleTop => $"{_imageSettings?.BubbleBackground}";
    public string PointerImage => $"{_imageSettings?.PointerBackground}";
    /// <summary>
    /// Unlike the backgrounds above, this is null if there is no image.
    /// </summary>
    public string ItemBack => _imageSettings?.ItemBack?.ToString();

    [Unused]
    public string PriceBackground => _imageSettings?.PriceBack?.ToString();

    [Unused]
    public bool IsNeedAlternativeNamePosition => _imageSettings?.IsNeedAlternativeNamePosition ?? false;

    [Unused]
    public Color NameColor => _imageSettings?.ItemNameColor ?? Color.White;
    public Color PriceColor => _imageSettings?.PriceColor ?? Color.White;
    public bool IsNeedShowWings => _imageSettings?.IsNeedShowWings ?? false;
    public Color WingsColor => _imageSettings?.WingsColor ?? Color.White;
    public bool IsNeedShowSpecialPriceTitle => _imageSettings?.IsNeedShowSpecialPriceTitle ?? false;
    public bool IsNeedRejectSpecialPriceRequestWarning =>
        _imageSettings?.IsNeedRejectSpecialPriceRequestWarning ?? false;

    // ---- items ----

    public long Count => _serverData.Request?.FirstOrDefault()?.Value ?? 0;

    /// <summary>The number of suitable items that the player has, and the requested number.</summary>
    public List<long> CountData
    {
        get
        {
            if (RequestedItem == null)
                return [0, 0];
            // Uses the same comparison as IsCanBeCompleted, so the number shown and the
            // possibility of the deal follow the same rule.
            _artifactsStorage.IsHaveItem(RequestedItem, out long owned, compareVisualIdForArtifacts: false);
            return [owned, RequestedItem.ItemCount];
        }
    }

    /// <summary>
    /// The recipe for the requested item, if the player has too few of these items. Null if the player has enough, or
    /// if there is no recipe.
    /// </summary>
    public CraftItem MissingRecipe =>
        ItemRequestType == ItemRequestType.buy && RequestedItem != null && !IsCanBeCompleted
            ? _craftStorage.FindRecipeFor(RequestedItem.BaseId)
            : null;

    public string Description =>
        RequestedItem == null ? "" : _serverData.Description.Translate(RequestedItem.ItemNameLocalized);

    /// <summary>The current price; null if there is none.</summary>
    public ShortItemDto GetCorrectResultItemDto
    {
        get
        {
            // There is no fallback to the basic price: if the list for the status is missing or
            // empty, the price is null, and a sell request cannot be completed.
            var prices = _serverData.Status switch
            {
                CityRequestStatusType.PriceLow => _serverData.ResultDown,
                CityRequestStatusType.PriceHigh => _serverData.ResultUp,
                _ => _serverData.Result,
            };
            return prices?.FirstOrDefault();
        }
    }

    /// <summary>By how much the player has changed the price.</summary>
    public long ResultChange
    {
        get
        {
            bool isSettled = IsPriceHigh || isPriceLow;
            if (!isSettled || GetCorrectResultItemDto is not { } price)
                return 0;
            // With a basic price of 100, a raised price of 120 gives 20 and a lowered price of 80
            // gives -20. A missing basic price counts as 0.
            return price.Value - (_serverData.Result?.FirstOrDefault()?.Value ?? 0);
        }
    }

    // ---- energy ----

    public static string GetSignedValue(int value) => value >= 1 ? $"+{value}" : $"{value}";

    /// <summary>
    /// A signed change of the energy: -10 takes 10 energy, 5 adds 5.
    /// </summary>
    public int ResultUpPriceChange => _serverData.ModeEnergyUp;
    public string ResultUpPrice => GetSignedValue(ResultUpPriceChange);
    public int ResultDownPriceChange => _serverData.ModeEnergyDown;
    public string ResultDownPrice => GetSignedValue(ResultDownPriceChange);
    public int NormalPriceChange => _serverData.EnergyNormal;
    public string TotalEnergy => GetSignedValue(NormalPriceChange);

    /// <summary>
    /// The energy that it costs to reject the request. If the player has spent energy on a better price, it is
    /// negative, because this energy is returned.
    /// </summary>
    public int RejectEnergyCount =>
        _serverData.Status switch
        {
            CityRequestStatusType.PriceLow => Math.Min(ResultDownPriceChange, _itemRequestsStorage.EnergyMax),
            CityRequestStatusType.PriceHigh => Math.Min(ResultUpPriceChange, _itemRequestsStorage.EnergyMax),
            _ => 0,
        };

    /// <summary>
    /// Turns the cost into the change that the player sees. After a price rise with a change of
    /// -10, the cost is -10 and the text is "+10". If lowering the price gave 5 and the maximum is
    /// 3, the cost is 3 and the text is "-3".
    /// </summary>
    public string RejectEnergy => RejectEnergyCount == 0 ? "0" : GetSignedValue(-RejectEnergyCount);

    // ---- possible actions ----

    int Energy => _itemRequestsStorage.CurrentEnergy;

    /// <summary>
    /// Only one price change is possible, because the status is then no longer Normal. This also
    /// ends the replacement of the item.
    /// </summary>
    public bool IsCanChangePrice => _serverData.Status == CityRequestStatusType.Normal;
    /// <summary>
    /// With a change of -10, energy of 10 is just enough and 9 is too little.
    /// </summary>
    public bool IsCanMakeDealBetter => IsCanChangePrice && Energy + ResultUpPriceChange >= 0;
    public bool IsCanMakeDealWorse => IsCanChangePrice && Energy + ResultDownPriceChange >= 0;
    /// <summary>
    /// Only meaningful when a price change was refused: if the status still allows one, the energy
    /// must be the cause.
    /// </summary>
    public string WhyPriceStays => IsCanChangePrice ? "error_no_haggling_energy" : "error_price_settled";
    public bool IsPriceHigh => _serverData.Status == CityRequestStatusType.PriceHigh;
    public bool isPriceLow => _serverData.Status == CityRequestStatusType.PriceLow;

    /// <summary>
    /// For a sell request the player pays, so the currency is checked and a missing price means no.
    /// Every type other than gift and sell needs the requested items.
    /// </summary>
    public bool IsCanBeCompleted =>
        ItemRequestType switch
        {
            ItemRequestType.gift => true,
            ItemRequestType.sell => GetCorrectResultItemDto is { } price
                && _playerCurrencies.IsHave(price.Id, price.Value),
            _ => RequestedItem != null
                && _artifactsStorage.IsHaveItem(RequestedItem, out _, compareVisualIdForArtifacts: false),
        };

    /// <summary>
    /// Meant for a request that cannot be completed, so a gift needs no text of its own.
    /// </summary>
    public string WhyNoDeal => ItemRequestType == ItemRequestType.sell ? "error_no_money" : "error_nothing_to_trade";

    [Unused]
    public bool IsNeedShowItemAttemption =>
        ItemRequestType == ItemRequestType.buy && !IsRequestForManyItems && !IsCanBeCompleted;
    public bool IsNeedShowChangePriceButtons => ItemRequestType != ItemRequestType.gift && !IsRequestForManyItems;
    public bool IsCanSmalltalk => !_serverData.WasSmalltalk;

    [Unused]
    public bool IsNeedShowSmalltalkButton => ItemRequestType != ItemRequestType.gift;
    /// <summary>
    /// A negative cost passes even with energy of 0. The tutorial step can still forbid the
    /// rejection.
    /// </summary>
    public bool IsCanReject => Energy >= RejectEnergyCount && IsCanRejectZeroCost;
    public bool IsCanRejectZeroCost => _playerAccountInfo.TutorialStep.Value != TutorialType.PreHard;

    /// <summary>
    /// Create receives the record and the citizen's config, the two values that differ for each
    /// request.
    /// </summary>
    public sealed class Factory : Factory<CityRequestClientView, CitizenConfig, ItemRequest>;
}
