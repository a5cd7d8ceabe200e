namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>One of the player's heroes, with the data that the server has sent last.</summary>
/// <remarks>
/// A screen can preview the hero with another item, or after an upgrade. During the preview, most members return the
/// previewed values, and those with "Original" in their names the real ones. Other parts of this class contain the
/// preview, the appearance, the perks, and how the hero joins and advances.
/// </remarks>
public sealed partial class PlayerUnit(
    ItemFactory itemFactory,
    PlayerCurrencies playerCurrencies,
    SpecialReactiveProperty<ModelSettings> modelSettings,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ModelConstructor modelConstructor,
    DynamicConfig dynamicConfig,
    ModelOverrideData.Factory modelOverrideFactory,
    Formulas formulas,
    AccountInfoStorage accountInfoStorage,
    PlayerLimits playerLimits,
    PlayerHouses playerHouses,
    ArtifactsStorage artifactsStorage,
    PerkPair.Factory perkFactory,
    PlayerAccountInfo playerAccountInfo
) : BaseUnit, IGoal
{
    public const string NoFactionName = "character_faction_none";
    public const string NoFactionIcon = "faction_icon_none";

    PlayerUnitDto _serverData;
    FactionTemplate _factionConfig;
    CharacterConfig _characterConfig;
    CurrencyConfig _rarityTokenConfig;

    public override string TemplateId => _serverData?.TemplateId ?? "";
    public override ArtifactSlot MainSlot => ArtifactSlot.MAIN_HAND;
    public override ArtifactSlot[] UnitSlots =>
        [
            ArtifactSlot.HEAD,
            ArtifactSlot.BODY,
            ArtifactSlot.MAIN_HAND,
            ArtifactSlot.OFF_HAND,
            ArtifactSlot.AMULET,
            ArtifactSlot.RING,
        ];

    public override string NameLocale => Name.Translate();
    public string VisualId => _serverData.VisualId;
    public override bool IsWoman => _characterConfig?.IsWoman ?? false;

    /// <summary>The same as <see cref="Rating"/>, for screens. Not previewed.</summary>
    public int Power => Rating;
    public int Rating => _serverData.Rating;

    public ItemArtifact ItemMainHand => ItemBySlot(ArtifactSlot.MAIN_HAND);

    [Unused]
    public ItemArtifact ItemOffHand => ItemBySlot(ArtifactSlot.OFF_HAND);

    [Unused]
    public ItemArtifact ItemBody => ItemBySlot(ArtifactSlot.BODY);

    [Unused]
    public ItemArtifact ItemHelmet => ItemBySlot(ArtifactSlot.HEAD);
    public ArtifactType WeaponType => ItemMainHand?.ArtifactType ?? ArtifactType.Unarmed;
    public ArtifactType OriginalWeaponType =>
        OriginalItemBySlot(ArtifactSlot.MAIN_HAND)?.ArtifactType ?? ArtifactType.Unarmed;

    public UnitRoleTemplateDTO ClassRole => ShownData.UnitRole;
    public UnitRoleTemplateDTO OriginalClassRole => _serverData.UnitRole;
    public string ClassIcon => ClassRole?.VisualIcon ?? "";
    public string OriginalClassIcon => (OriginalClassRole ?? _tempUnitData?.UnitRole)?.VisualIcon ?? "";
    public string ClassName => ClassRole?.Name.Translate() ?? "";
    public string ClassDescription => ClassRole?.Description.Translate() ?? "";

    [Unused]
    public bool IsRoleChanged => _isTempClassUsed && ClassRole != null && ClassRole.Id != OriginalClassRole?.Id;

    [Unused]
    public bool IsNeedShowOldRoleIcon => IsRoleChanged && OriginalClassRole != null;

    public FactionType CharacterFaction => ShownData.Faction;
    public FactionType OriginalFaction => _serverData.Faction;

    /// <summary>The translated name. Without a faction, only the text key, which the caller must translate.</summary>
    public string FactionName =>
        CharacterFaction == FactionType.None ? NoFactionName : ShownFaction?.Name.Translate() ?? "";
    public string FactionDescription => (ShownFaction?.Desc ?? "character_faction_none.text").Translate();
    public string FactionIcon => CharacterFaction == FactionType.None ? NoFactionIcon : ShownFaction?.Icon ?? "";
    public string OriginalFactionIcon =>
        OriginalFaction == FactionType.None ? NoFactionIcon : _factionConfig?.Icon ?? "";

    /// <summary>Searches the items that the hero wears. Ignores previewed items.</summary>
    public bool FindArtifact(string fromArtifactId, out ItemBase itemBase)
    {
        itemBase = ArtifactSlots
            .Values.Select(slot => slot.OriginalArtifact)
            .FirstOrDefault(item => item != null && item.Uid == fromArtifactId);
        return itemBase != null;
    }

    public void UpdateData(
        PlayerUnitDto unit,
        DynamicConfig config,
        OrderedDictionary<string, ItemBase> equipedArtifactsList
    )
    {
        _cfg = config; // the same object as dynamicConfig, for the base class
        _serverData = unit;
        _characterConfig = clientConfigs.Value.Characters.GetCharacter(unit.VisualId);
        Id = unit.Id;
        Exp = unit.Exp;
        ExpNeed = unit.ExpNeed;
        Level = unit.Level;
        Rarity = unit.Rarity;
        StarsCount = unit.Star;
        if (_characterConfig != null)
        {
            Name = _characterConfig.GetName();
            Description = _characterConfig.Description;
        }

        UpdatePriceItems(unit.UpgradeLevelPrice, LevelUpPrice);
        UpdatePriceItems(unit.UpgradeStarPrice, StarUpPrice);
        UpdatePriceItems(unit.UpgradeRarityPrice, RarityUpPrice);

        ProcessEquippedItems(unit.EquippedArtifacts, equipedArtifactsList);
        ResetOnlyVisual();
        UpdateCharacteristic();
        ArtifactSlots[ArtifactSlot.AMULET].IsAvailable = unit.IsCauUseAmulet;
        ArtifactSlots[ArtifactSlot.RING].IsAvailable = unit.IsCanUseRing;
        _factionConfig = config.GetFaction(unit.Faction);

        // Each hero has a token, whose visual id is the hero's template id.
        _rarityTokenConfig = clientConfigs.Value.CurrenciesConfig.Currencies.Find(token =>
            token.VisualId == unit.TemplateId
        );
        if (_rarityTokenConfig == null)
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can't find unit rarity token {unit.TemplateId} while update unit character data"
            );
    }

    /// <summary>
    /// Updates the items of a price. Does not replace them, because views hold the objects. Heroes only cost currencies,
    /// so all counts can be set.
    /// </summary>
    void UpdatePriceItems(List<ShortItemDto> serverPriceItems, List<ItemBase> clientPrice)
    {
        serverPriceItems ??= [];
        for (int i = clientPrice.Count - 1; i >= 0; i--)
            if (!serverPriceItems.Exists(entry => entry.Id == clientPrice[i].ItemId))
                clientPrice.RemoveAt(i);

        foreach (var entry in serverPriceItems)
        {
            if (clientPrice.Find(item => item.ItemId == entry.Id) is { } known)
                known.ItemCount = entry.Value;
            else if (itemFactory.GetItem(entry) is { } item)
                clientPrice.Add(item);
            else
                VantorLog.LogError(
                    LogCategory.PLAYER_STATE,
                    $"Can't update unit price items. Price item was not created {entry.Id}"
                );
        }
    }

    public sealed class PlayerUnitFactory : Factory<PlayerUnit>;
}
