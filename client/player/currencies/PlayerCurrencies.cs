namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>The player's currencies, and which of them the bar at the top of the screen shows.</summary>
public sealed class PlayerCurrencies(DynamicConfig cfg, PlayerCurrency.Factory currencyFactory)
{
    public const string SOFT = "soft";
    public const string HARD = "hard";
    public const string FOOD = "food";

    /// <summary>The id of the entry in the bar that is shown as a button for buying more.</summary>
    const string PLUS = "plus";

    readonly List<PlayerCurrency> _dynamicCurrencyList = [];
    readonly List<PlayerCurrency> _additionalCustomCurrencies = [];
    List<PlayerCurrency> _oldDynamicCurrencyList = [];
    bool _isNeedLogChanges;
    bool _isAutoUpdateDisabled;

    /// <summary>
    /// All currencies, in the order in which they first arrived. If a currency is missing in an update, its count does
    /// not change.
    /// </summary>
    public List<PlayerCurrency> AllResources { get; } = [];

    [Unused]
    public long GoldCount => GetCurrencyItem(SOFT)?.ItemCount ?? 0;
    public long RubyCount => GetCurrencyItem(HARD)?.ItemCount ?? 0;

    /// <summary>The materials that the player has: all currencies except money, food and spells.</summary>
    public List<PlayerCurrency> AllResourcesWithOutMain =>
        AllResources.FindAll(currency =>
            currency.IsVisible
            && !currency.IsSpell
            && currency.Count.Value > 0
            && currency.ItemId is not (SOFT or HARD or FOOD)
        );

    /// <summary>The currencies that the bar shows.</summary>
    public List<PlayerCurrency> DynamicCurrencyList
    {
        get
        {
            if (_isAutoUpdateDisabled)
                return _oldDynamicCurrencyList;
            if (_additionalCustomCurrencies.Count == 0)
                return _dynamicCurrencyList;
            return [.. _additionalCustomCurrencies, .. _dynamicCurrencyList];
        }
    }

    public void Set(List<InventoryItemDto> currencyItems) => UpdateAllResources(currencyItems, isDifference: false);

    /// <summary>Updates the currencies from the records. The first update is not logged as a change.</summary>
    /// <param name="isDifference">If true, the counts in the records are added to the current ones.</param>
    public void UpdateAllResources(List<InventoryItemDto> currencyItems, bool isDifference)
    {
        bool isChanged = false;
        foreach (var record in currencyItems)
        {
            // Spells are sent as coins, but have their own storage.
            if (record.Types is not (ItemType.COIN or ItemType.TOKEN_RARITY) || record.Subtypes == ItemType.SPELL)
                continue;
            var template = cfg.GetCurrencyConfig(record.TemplateId);
            if (template is not { Type: CurrencyType.Coin or CurrencyType.Spell or CurrencyType.RarityToken })
                continue;

            var currency = GetCurrencyItem(record.TemplateId);
            long before = currency?.Count.Value ?? 0;
            long count = isDifference ? before + record.Count : record.Count;
            if (_isNeedLogChanges && (currency == null || count != before))
            {
                VantorLog.PrecreatedLogs.SendCurrencyChangeLog(
                    template.Id,
                    count - before,
                    count,
                    isSoft: template.Id != HARD // The log only distinguishes rubies from all others.
                );
                isChanged = true;
            }

            if (currency != null)
                currency.Count.Value = count;
            else
                AllResources.Add(CreateCurrency(template, record, count));
        }
        if (isChanged)
            VantorLog.PrecreatedLogs.SendCurrencyBalance();
        _isNeedLogChanges = true;
    }

    /// <summary>
    /// Applies the changes from an action. Ignores hero tokens, because the next complete state contains them.
    /// </summary>
    public void IncrementalChangeCurrencyItem(List<InventoryItemDto> rewards) =>
        UpdateAllResources(
            rewards.FindAll(record => record.Types == ItemType.COIN && record.Subtypes != ItemType.SPELL),
            isDifference: true
        );

    public bool IsHave(string currencyItemId, long count) =>
        GetCurrencyItem(currencyItemId) is { } currency && currency.Count.Value >= count;

    /// <summary>Returns null if the player has never had the currency.</summary>
    public PlayerCurrency GetCurrencyItem(string currencyItemId)
    {
        foreach (var currency in AllResources)
            if (currency.Config.Id == currencyItemId)
                return currency;
        return null;
    }

    /// <summary>Sets the currencies that the bar shows on the current screen.</summary>
    /// <param name="ids">The ids of currencies, and <see cref="PLUS"/> for the button.</param>
    public void SetCurrencyList(List<string> ids)
    {
        _dynamicCurrencyList.Clear();
        _dynamicCurrencyList.AddRange(
            ids.Select(id => id == PLUS ? CreatePlusButton() : GetCurrencyItem(id)).Where(currency => currency != null)
        );
    }

    /// <summary>Sets additional currencies, which the bar shows in front of the others.</summary>
    public void SetAdditionalCurrencyList(List<string> ids)
    {
        _additionalCustomCurrencies.Clear();
        _additionalCustomCurrencies.AddRange(
            ids.Select(GetCurrencyItem).Where(currency => currency != null && !_dynamicCurrencyList.Contains(currency))
        );
    }

    /// <summary>
    /// Stops updating the bar until <see cref="EnableAutoUpdate"/> is called. Until then, the bar shows the current
    /// counts minus the given items, as if these were already spent.
    /// </summary>
    public void DisableAutoUpdate(List<ItemBase> itemsToFakeConsume)
    {
        _isAutoUpdateDisabled = true;
        _oldDynamicCurrencyList = [.. _additionalCustomCurrencies.Concat(_dynamicCurrencyList).Select(Copy)];
        foreach (var copy in _oldDynamicCurrencyList)
        foreach (var item in itemsToFakeConsume ?? [])
            if (item.ItemId == copy.ItemId)
                copy.Count.Value -= item.ItemCount;
    }

    public void EnableAutoUpdate() => _isAutoUpdateDisabled = false;

    static PlayerCurrency CreatePlusButton() => new(new CurrencyTemplateDto { Id = PLUS });

    PlayerCurrency Copy(PlayerCurrency currency) =>
        currency.ItemId == PLUS
            ? CreatePlusButton()
            : CreateCurrency(currency.Config, currency.GetInventoryItemDto(), currency.Count.Value);

    PlayerCurrency CreateCurrency(CurrencyTemplateDto template, InventoryItemDto record, long count)
    {
        bool usePlayerLimits = template.Type != CurrencyType.RarityToken;
        return currencyFactory.Create(template, record, count, usePlayerLimits);
    }
}
