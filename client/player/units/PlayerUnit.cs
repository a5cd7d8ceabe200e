namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>One of the player's heroes, as the server last described him.</summary>
public sealed partial class PlayerUnit(
    ItemFactory itemFactory, PlayerCurrencies playerCurrencies, SpecialReactiveProperty<ModelSettings> modelSettings,
    SpecialReactiveProperty<ClientConfigs> clientConfigs, ModelConstructor modelConstructor, DynamicConfig dynamicConfig,
    ModelOverrideData.Factory modelOverrideFactory, Formulas formulas) : BaseUnit
{
    PlayerUnitDto _serverData;
    FactionTemplate _factionConfig;
    CharacterConfig _characterConfig;

    public List<ItemBase> LevelUpPrice { get; } = [];
    public List<ItemBase> StarUpPrice { get; } = [];
    public List<ItemBase> RarityUpPrice { get; } = [];

    public override string TemplateId => _serverData?.TemplateId ?? "";
    public override ArtifactSlot MainSlot => ArtifactSlot.MAIN_HAND;
    public override ArtifactSlot[] UnitSlots =>
        [ArtifactSlot.HEAD, ArtifactSlot.BODY, ArtifactSlot.MAIN_HAND, ArtifactSlot.OFF_HAND, ArtifactSlot.AMULET, ArtifactSlot.RING];

    public string VisualId => _serverData.VisualId;
    public int MaxLevel => _serverData.MaxLevel;
    public bool IsMaxLevelReached => MaxLevel == _serverData.Level;
    public override int NextLevel => Math.Min(Level + 1, MaxLevel);
    public override bool IsMaxRarityReached => _serverData.IsMaxRarity;
    /// <summary>Has joined the player.</summary>
    public bool IsAvailable => _serverData.IsAvailable;
    public bool IsStarLevelUpAvailable => _serverData.IsMaxLevel && !_serverData.IsMaxStar;
    public bool IsWoman => _characterConfig?.IsWoman ?? false;

    public int Power => _serverData.Rating;
    public int Rating => _serverData.Rating;
    public override List<PerkDto> UnitPerks => Shown.UnitPerks;

    public UnitRoleTemplateDTO ClassRole => Shown.UnitRole;
    public string ClassIcon => ClassRole?.VisualIcon ?? "";
    public string ClassName => ClassRole?.Name.Translate() ?? "";

    public FactionType CharacterFaction => Shown.Faction;
    public string FactionName => CharacterFaction == FactionType.None ? "character_faction_none" : ShownFaction?.Name.Translate() ?? "";
    public string FactionIcon => CharacterFaction == FactionType.None ? "faction_icon_none" : ShownFaction?.Icon ?? "";

    /// <summary>The tokens with which the hero rises in rarity are a currency named like him.</summary>
    public long GetRarityTokensCount() => playerCurrencies.GetCurrencyItem(TemplateId)?.Count.Value ?? 0;
    public long[] RarityTokenData => [GetRarityTokensCount(), _serverData.UpgradeRarityTokenCount];

    public bool GetRealAvailableStatus() => _serverData.IsAvailable;

    public void UpdateData(PlayerUnitDto unit, DynamicConfig config, OrderedDictionary<string, ItemBase> equipedArtifactsList)
    {
        (_cfg, _serverData) = (config, unit);
        _characterConfig = clientConfigs.Value.Characters.GetCharacter(unit.VisualId);
        (Id, Exp, ExpNeed, Level, Rarity, StarsCount) = (unit.Id, unit.Exp, unit.ExpNeed, unit.Level, unit.Rarity, unit.Star);
        if (_characterConfig != null) (Name, Description) = (_characterConfig.GetName(), _characterConfig.Description);

        UpdatePriceItems(unit.UpgradeLevelPrice, LevelUpPrice);
        UpdatePriceItems(unit.UpgradeStarPrice, StarUpPrice);
        UpdatePriceItems(unit.UpgradeRarityPrice, RarityUpPrice);

        ProcessEquippedItems(unit.EquippedArtifacts, equipedArtifactsList);
        ResetOnlyVisual();
        UpdateCharacteristic();
        ArtifactSlots[ArtifactSlot.AMULET].IsAvailable = unit.IsCauUseAmulet;
        ArtifactSlots[ArtifactSlot.RING].IsAvailable = unit.IsCanUseRing;
        _factionConfig = config.GetFaction(unit.Faction);
    }

    /// <summary>Views hold the price items, so they stay as long as the price names them.</summary>
    void UpdatePriceItems(List<ShortItemDto> serverPriceItems, List<ItemBase> clientPrice)
    {
        serverPriceItems ??= [];
        for (int i = clientPrice.Count - 1; i >= 0; i--)
            if (!serverPriceItems.Exists(entry => entry.Id == clientPrice[i].ItemId)) clientPrice.RemoveAt(i);
        foreach (var entry in serverPriceItems)
            if (clientPrice.Find(item => item.ItemId == entry.Id) is { } known) known.ItemCount = entry.Value;
            else if (itemFactory.GetItem(entry, null) is { } item) clientPrice.Add(item);
            else VantorLog.LogError(LogCategory.PLAYER_STATE, $"Can't update unit price items. Price item was not created {entry.Id}");
    }

    public sealed class PlayerUnitFactory : Factory<PlayerUnit>;
}
