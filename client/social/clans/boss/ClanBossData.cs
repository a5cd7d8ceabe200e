namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Settings.Content;
using Korvo.Tools;

/// <summary>
/// The boss that the player's clan fights. The wounds that the clan inflicts on the boss fill chests.
/// </summary>
public sealed class ClanBossData
{
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    ItemFactory _itemFactory;
    PlayerCurrencies _currencies;
    ClanChestModel _chest;
    ClanBossConfig _boss;
    long _nextReset;

    /// <summary>Called by the constructor of <see cref="ClansStorage"/>.</summary>
    public void Init(
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        ItemFactory itemFactory,
        PlayerCurrencies currencies
    )
    {
        _clientConfigs = clientConfigs;
        _itemFactory = itemFactory;
        _currencies = currencies;
    }

    // ---- the boss ----

    public string BossName => _boss?.Name.Translate() ?? "";
    public string BossDescription => _boss?.Description.Translate() ?? "";
    public string BossPicture => _boss == null ? "" : "boss_" + _boss.VisualId;
    public bool IsBossBattleAvailable => _chest is { WasInBattle: false };
    public long BattlePrice => _chest?.Price is [var price, ..] ? price.Value : 0;

    /// <summary>Also true until the server has sent a price.</summary>
    public bool PriceTooHigh => _chest?.Price is not [var price, ..] || !_currencies.IsHave(price.Id, price.Value);
    public int SecondsToNextUpdate => Math.Max(TimeTools.GetSecondsUntil(_nextReset), 0);

    // ---- wounds ----

    // All wounds are counted in total. The current chest fills from CurrentChestWounds to WoundsToNextChest. For
    // example, if these are 200 and 300, and ClanWounds is 250, then the chest contains 50 of 100 wounds.

    public int PlayerWounds => _chest?.PlayerWounds ?? 0;
    public int ClanWounds => _chest?.ClanWounds ?? 0;

    /// <summary>The total number of wounds at which the current chest is full.</summary>
    public int WoundsToNextChest => _chest?.WoundsToNextChest ?? 0;

    /// <summary>The total number of wounds at which the previous chest was full.</summary>
    public int CurrentChestWounds => _chest?.CurrentChestWounds ?? 0;

    /// <summary>
    /// The wounds in the current chest, out of <see cref="WoundsForChest"/>. When the last chest is full, further
    /// wounds are not added.
    /// </summary>
    public int WoundsInChest => Math.Min(ClanWounds, WoundsToNextChest) - CurrentChestWounds;
    public int WoundsForChest => WoundsToNextChest - CurrentChestWounds;

    /// <summary>Whether the player's wounds were necessary to fill the last full chest.</summary>
    public bool HasFilledChest
    {
        get
        {
            int woundsAtLastFullChest = ClanWounds >= WoundsToNextChest ? WoundsToNextChest : CurrentChestWounds;
            return ClanWounds - PlayerWounds < woundsAtLastFullChest;
        }
    }

    // ---- chests ----

    public ClanBossChestPossibleRewards CurrentChest { get; } = new();
    public ClanBossChestPossibleRewards NextChest { get; } = new();
    public int ChestLevel => _chest?.ChestLevel ?? 0;
    public int NextChestLevel => ChestLevel + 1;
    public bool HasNextChest => _chest?.NextChest is [_, ..];

    /// <summary>The level of the chest that the player can open.</summary>
    public int RewardChestLevel => _chest?.PreviousChestLevel ?? 0;
    public bool CanCollectChest => _chest?.CanCollectChest ?? false;
    public ContentReference CurrentChestIcon => ChestsConfig.GetChestByLevel(ChestLevel)?.Icon;
    public ContentReference NextChestIcon => ChestsConfig.GetChestByLevel(NextChestLevel)?.Icon;
    public ContentReference RewardChestIcon => ChestsConfig.GetChestByLevel(RewardChestLevel)?.Icon;
    public ClanBossChestsConfig ChestsConfig => _clientConfigs.Value.ClansBossChestsConfig;

    /// <summary>The contents of the chest that the player has opened last.</summary>
    public List<ItemBase> CollectedRewards { get; } = [];

    /// <summary>The colour of the chest that the player has opened last.</summary>
    public Color CachedRewardChestColor { get; private set; }

    public void UpdateData(ClanChestModel chest)
    {
        _chest = chest; // The levels and icons below depend on it.
        if (chest == null)
            return;

        CurrentChest.Update(ItemBase.CreateItems(_itemFactory, chest.CurrentChest), ChestLevel, CurrentChestIcon);
        NextChest.Update(ItemBase.CreateItems(_itemFactory, chest.NextChest), NextChestLevel, NextChestIcon);
        _nextReset = chest.NextResetTime;
        _boss = _clientConfigs.Value.ClanBossesConfig.GetBossData(chest.BossVisualId);
    }

    /// <summary>
    /// Stores the colour of the chest that the player is about to open. Must be called before the request, because
    /// <see cref="RewardChestLevel"/> changes then.
    /// </summary>
    public void CacheRewardChestColor() =>
        CachedRewardChestColor = ChestsConfig.GetChestByLevel(RewardChestLevel)?.Color ?? Color.White;

    public void SetCollectedRewards(ClanChestLootModel loot)
    {
        CollectedRewards.Clear();
        CollectedRewards.AddRange(
            (loot?.ClanChestLoot ?? []).Select(item => _itemFactory.GetItem(item)).Where(item => item != null)
        );
    }
}
