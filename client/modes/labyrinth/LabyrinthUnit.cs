namespace Korvo.Game.Labyrinth;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>A member of the squad in the labyrinth, or a unit that can join it. Wounds remain after a battle.</summary>
[IsBase]
public sealed class LabyrinthUnit : IComparable<LabyrinthUnit>
{
    const string Health = "hp";
    const string PortraitName = "lab_unit_{0}";
    const string BannerModel = "labyrinth_banner";

    static readonly List<string> HIDDEN_STATS = [Health, "btl_attack_range"];

    /// <summary>Whether the unit's model represents the squad in the dungeon.</summary>
    public bool IsAvatarUnit;

    readonly DynamicConfig _dynamicConfig;
    readonly Formulas _formulas;
    readonly List<PerkDto> _actualPerks;
    readonly RuneConfig _runeConfig;
    readonly AvatarSourceData _avatarData;
    readonly AvatarSourceData _avatarDataWithoutWeapon;
    readonly string _entityName;
    LabyrinthCharacterDto _serverData;

    /// <param name="isPortraitSaved">
    /// Whether the portrait is stored on the device. This is only done for the squad.
    /// </param>
    public LabyrinthUnit(
        LabyrinthCharacterDto serverData,
        bool isPortraitSaved,
        DynamicConfig dynamicConfig,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        Formulas formulas,
        ModelConstructor modelConstructor
    )
    {
        _dynamicConfig = dynamicConfig;
        _formulas = formulas;
        Update(serverData); // Sets the record that everything else reads.

        var configs = clientConfigs.Value;
        bool isHero = serverData.VisualData is { Count: > 0 };
        var look = isHero ? GetHeroLook(configs, modelConstructor) : GetUnitLook(configs, modelConstructor);
        _entityName = look.NameKey;
        IsWoman = look.IsWoman;
        string portraitName = isPortraitSaved ? string.Format(PortraitName, UnitNumber) : "";
        _avatarData = CreateAvatar(look, look.Model, portraitName);
        _avatarDataWithoutWeapon = CreateAvatar(look, look.ModelWithoutWeapon, cacheId: "");

        // None of our perks has "base" in its id.
        _actualPerks = [.. (serverData.UnitPerks ?? []).Where(perk => perk.IsRunePerk && !perk.Id.Contains("base"))];
        if (_actualPerks is [var first, ..] && dynamicConfig.GetRuneConfig(first.FromRuneId) is { } rune)
            configs.RunesConfig.TryGetRune(rune.VisualId, out _runeConfig);
    }

    [IsKey]
    public string Id => _serverData.Id;
    public string TemplateId => _serverData.TemplateId;
    public string VisualId => _serverData.VisualId;
    public int UnitNumber => _serverData.UnitNumber;
    public int GearScore => _serverData.GearScore;
    public Rarity Rarity => _serverData.Rarity;
    public int Level => _serverData.Level;
    public UnitRoleTemplateDTO ClassRole => _serverData.UnitRole;
    public string ClassIcon => _serverData.UnitRole?.VisualIcon ?? "";
    public string LocalizedName => Localization.Text(_entityName);
    public bool IsWoman { get; }
    public CharacteristicsContainer CharacteristicsContainer { get; private set; }

    // ---- health ----

    public bool IsDead => _serverData.CurrentHealth == 0;

    /// <summary>Whether the unit needs healing: it is wounded or dead.</summary>
    public bool IsInjured => _serverData.CurrentHealth < MaxHealth;
    public bool IsWounded => IsInjured && !IsDead;

    /// <summary>
    /// The health in the health bar, from 0 to 1. After a healing, this is the old value until the animation starts.
    /// </summary>
    public float CurrentHealh =>
        (float)(IsNeedPlayHealAnimation ? _serverData.HealthBeforeHeal : _serverData.CurrentHealth)
        / Math.Max(1, MaxHealth);

    /// <summary>The current and the maximum health.</summary>
    public int[] HealthData => [_serverData.CurrentHealth, MaxHealth];
    public float PowerLeft =>
        PowerRules.GetWoundedPower(GearScore, (float)_serverData.CurrentHealth / Math.Max(1, MaxHealth));
    public int MaxHealth => CharacteristicsContainer.GetStat(Health)?.IntValue ?? 0;
    public int HealValue => _serverData.HealthAfterHeal - _serverData.HealthBeforeHeal;
    public bool IsNeedPlayHealAnimation => _serverData.HealthBeforeHeal != _serverData.HealthAfterHeal;

    public void ResetHealthAnimation()
    {
        _serverData.HealthBeforeHeal = 0;
        _serverData.HealthAfterHeal = 0;
    }

    /// <summary>Sets random health values, so that developers can test the animation of the health bar.</summary>
    [Unused]
    public void RandomizeHP()
    {
        _serverData.HealthBeforeHeal = GameRandom.Source.Next(MaxHealth);
        _serverData.HealthAfterHeal = GameRandom.Source.Next(MaxHealth);
    }

    // ---- looks ----

    sealed record Look(string PhotoPreset)
    {
        public string NameKey { get; init; }
        public bool IsWoman { get; init; }

        /// <summary>Empty if the unit is not a hero.</summary>
        public string CharacterId { get; init; } = "";
        public string Model { get; init; } = "";
        public string ModelWithoutWeapon { get; init; } = "";
    }

    Look GetHeroLook(ClientConfigs configs, ModelConstructor modelConstructor)
    {
        var look = new Look(ClassRole?.VisualPhoto ?? "") { CharacterId = VisualId };
        if (configs.Characters.GetCharacter(VisualId) is not { } character)
            return look;

        var wornItems = _serverData.VisualData;
        var withoutWeapon = wornItems.FindAll(item => !IsHandItem(item.ModelVisualId));
        var banner = new AdditionalUnitLoadSettings(lodLevel: 0)
        {
            AdditionalItems = { new() { ModelName = BannerModel } },
        };
        return look with
        {
            NameKey = character.GetName(),
            IsWoman = character.IsWoman,
            Model = modelConstructor.GetUnitBattleModelString(wornItems, out _, character),
            ModelWithoutWeapon = modelConstructor.GetUnitBattleModelString(withoutWeapon, out _, character, banner),
        };
    }

    Look GetUnitLook(ClientConfigs configs, ModelConstructor modelConstructor)
    {
        bool isWhole = modelConstructor.GetUnitModelString(VisualId, out string model, out _, lod: 0);
        if (!configs.Units.TryGetUnit(VisualId, out var unit))
            return new("") { Model = model };

        return new(isWhole ? unit.LabyrinthPhotoPreset : "")
        {
            NameKey = unit.Name,
            IsWoman = unit.AnimatorOverrideName == AnimationConst.WOMAN_ANIMATION_OVERRIDE_NAME,
            Model = model,
        };
    }

    static AvatarSourceData CreateAvatar(Look look, string model, string cacheId) =>
        new()
        {
            Rarity = Rarity.None,
            VisualId = look.CharacterId,
            PhotoPresetId = look.PhotoPreset,
            ModelName = model,
            CacheId = cacheId,
            AnimatorOverride = AnimationConst.GetAnimForWoman(look.IsWoman),
        };

    public AvatarSourceData AvatarData => _avatarData;
    public AvatarSourceData BattleAvatarData => _avatarData; // Only the player's own heroes have a separate one.

    /// <summary>The unit's model with the squad's banner instead of weapons. Empty if the unit is not a hero.</summary>
    public AvatarSourceData AvatarDataWithoutWeapon => _avatarDataWithoutWeapon;

    /// <summary>The model string for a battle, which has less detail.</summary>
    public string GetVisualWithLOD0() => _avatarData.GetModelNameForLoad();

    // ---- the rune in the weapon ----

    /// <summary>The perks that come from the unit's runes.</summary>
    public List<PerkDto> Perks => _actualPerks;
    public bool IsHaveRune => _runeConfig != null;
    public ContentReference RuneIconBattle => _runeConfig?.IconBattle;

    [Unused]
    public string RuneEffectName => _actualPerks.FirstOrDefault()?.Name.Translate();

    [Unused]
    public string RuneEffectBattleCardIcon => _actualPerks.FirstOrDefault()?.IconBattleCard ?? "";

    /// <summary>Updates the health and characteristics. The unit's appearance, perks and rune do not change.</summary>
    public void Update(LabyrinthCharacterDto serverData)
    {
        _serverData = serverData;
        CharacteristicsContainer = new(
            _dynamicConfig,
            _formulas,
            serverData.CalculateParameters ?? [],
            isNeedShowCompareValuesAsResultValues: false,
            isNeedReplaceValueByLabel: false
        );
        CharacteristicsContainer.ForceHide(HIDDEN_STATS);
    }

    public int CompareTo(LabyrinthUnit other) => UnitNumber.CompareTo(other.UnitNumber);

    bool IsHandItem(string visualId) =>
        _dynamicConfig.FindFirstArtifactWithVisualId(visualId)
            is { Slot: ArtifactSlot.MAIN_HAND or ArtifactSlot.OFF_HAND };

    public sealed class Factory : Factory<LabyrinthCharacterDto, bool, LabyrinthUnit>;
}
