namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>
/// Money, a material or tokens. This type of item only has a count. It is also used for prices and rewards.
/// </summary>
public class PlayerCurrency : ItemBase, IHaveItemAudioEvents
{
    const string DEFAULT_LOOK = "default";

    readonly InventoryItemDto _itemDto;
    readonly bool _usePlayerLimits;
    readonly CurrencyConfig _visualConfig;
    readonly ItemHelper _itemHelper;
    Func<long, long> _countOverrideFunction;

    /// <summary>
    /// Creates the button for buying more. It is an entry of the currency bar, but not a real currency.
    /// </summary>
    public PlayerCurrency(CurrencyTemplateDto config)
        : base(ItemContext.Empty()) => Config = config;

    /// <param name="itemDto">The player's record of the currency; null for a price or a reward.</param>
    /// <param name="usePlayerLimits">Whether the player can store only a limited amount.</param>
    [Inject]
    public PlayerCurrency(
        CurrencyTemplateDto config,
        InventoryItemDto itemDto,
        long count,
        bool usePlayerLimits,
        ItemContext context,
        ItemHelper itemHelper
    )
        : base(context)
    {
        Config = config;
        _itemDto = itemDto;
        _usePlayerLimits = usePlayerLimits;
        _itemHelper = itemHelper;
        Count.Value = count;
        if (!context.Looks.CurrenciesConfig.TryGetCurrency(config.Id, out _visualConfig))
        {
            LogError($"Visual Config {config.Id} for currency {config.Id} not found. Is visible {IsVisible}");
            context.Looks.CurrenciesConfig.TryGetCurrency(DEFAULT_LOOK, out _visualConfig);
        }
        _sellCount = config.SellCost;
    }

    public SpecialReactiveProperty<long> Count { get; } = new(0);
    public CurrencyTemplateDto Config { get; }

    public override ItemType ItemType => ItemType.COIN;
    public override string ItemIcon => $"{_visualConfig?.Icon}";
    public override string ItemIconSmall => $"{_visualConfig?.IconSmall}";
    public override long BaseItemCount
    {
        get => _countOverrideFunction?.Invoke(Count.Value) ?? Count.Value;
        set => Count.Value = value;
    }
    public override Rarity ItemRarity => Config.rarity;
    public override string Uid => _itemDto?.Id ?? "";
    public override string ItemId => Config.Id;
    public override string MainCategory => Config.MainCategory;
    public override string SubCatagory => Config.SubCategory;
    public override bool IsVisible => Config.IsVisible && !IsRecipe;
    public override bool HideLevel => _visualConfig?.IsNeedHideLevel ?? false;
    public override int ItemLevel => HideLevel ? 0 : Config.Level;
    public override string ItemNameLocalized => ShowIdRatherName ? ItemId : _visualConfig?.Name.Translate() ?? "";
    public override string LocalizedDescription => _visualConfig?.Description.Translate() ?? "";

    [Unused]
    public override bool IsFull => _itemHelper?.IsFull(this) ?? false;
    public override int AidRequestCost => Config.AidCost;
    public override long Limit => _usePlayerLimits ? StorageLimit : PlayerLimits.DEFAULT_LIMIT;

    [Unused]
    public override List<long> CountWithLimit => [Count.Value, Limit];

    public bool IsRecipe => Config.Type == CurrencyType.Recipe;
    public bool IsSpell => Config.Type == CurrencyType.Spell;
    public int IngredientSortOrder => Config.IngredientSortOrder;

    public InventoryItemDto GetInventoryItemDto() => _itemDto;

    /// <summary>
    /// Sets a function that computes the shown count from the real one, for example for a price that falls with the
    /// remaining time.
    /// </summary>
    public void SetCountOverride(Func<long, long> function) => _countOverrideFunction = function;

    public virtual EventReference GetSoundEvent(ItemSoundEventType type) =>
        type.ChooseSound(_visualConfig?.CollectSoundEvent, _visualConfig?.EndCollectSoundEvent);

    public sealed class Factory : Factory<CurrencyTemplateDto, InventoryItemDto, long, bool, PlayerCurrency>;
}
