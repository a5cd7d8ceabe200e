/*
 * Holds the latest chest state from the server and the loot of the last opened chest. UpdateData
 * replaces the state as a whole, and the wound counts and the price check read from it on each
 * access. Init must run before the price check, the colour or the rewards are used, because they
 * need its services.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Settings.Content;

/// <summary>How the clan's fight against its boss stands.</summary>
public sealed class ClanBossData
{
    ClanChestModel _chest = new();
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    ItemFactory _itemFactory;
    PlayerCurrencies _currencies;

    public int ClanWounds => _chest.ClanWounds;
    public int CurrentChestWounds => _chest.CurrentChestWounds;
    public int WoundsToNextChest => _chest.WoundsToNextChest;
    /// <summary>
    /// A missing or empty price also counts as too high. Only the first price entry is compared
    /// with the player's currencies.
    /// </summary>
    public bool PriceTooHigh => _chest.Price is not [var price, ..] || !_currencies.IsHave(price.Id, price.Value);

    /// <summary>What was in the chest that was opened last, and its colour.</summary>
    public List<ItemBase> CollectedRewards { get; } = [];
    public Color CachedRewardChestColor { get; private set; }

    public void Init(SpecialReactiveProperty<ClientConfigs> clientConfigs, ItemFactory itemFactory, PlayerCurrencies currencies) =>
        (_clientConfigs, _itemFactory, _currencies) = (clientConfigs, itemFactory, currencies);

    public void UpdateData(ClanChestModel chest) => _chest = chest;

    /// <summary>
    /// Looks up the colour by the previous chest level of the current state, so a later UpdateData
    /// does not change the cached colour. White is used if no chest is configured for that level.
    /// </summary>
    public void CacheRewardChestColor() =>
        CachedRewardChestColor = _clientConfigs.Value.ClansBossChestsConfig.GetChestByLevel(_chest.PreviousChestLevel)?.Color ?? Color.White;

    public void SetCollectedRewards(ClanChestLootModel loot)
    {
        CollectedRewards.Clear();
        // Null loot leaves the list empty, and items that the factory cannot create are left out.
        CollectedRewards.AddRange((loot?.ClanChestLoot ?? []).Select(item => _itemFactory.GetItem(item, null, Rarity.None)).Where(item => item != null));
    }
}
