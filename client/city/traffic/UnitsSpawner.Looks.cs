namespace Korvo.CityTraffic;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using Korvo.Settings.Models;
using static Korvo.Game.DTO.ArtifactType;

// The appearance of passers-by. They are the player's heroes, or strangers in armour whose recipes the player has
// mastered in the workshop.
public sealed partial class UnitsSpawner
{
    /// <summary>
    /// Chooses a hero or a stranger as the next <see cref="WalkingUnitType.Standard"/> unit. Returns null if all heroes
    /// are already in the streets, and the player has not mastered any armour.
    /// </summary>
    public UnitCreateInfo GetStandardVisual()
    {
        UnitCreateInfo hero = null;
        if (TryGetRandomPlayerUnit(out var unit))
            hero = CreateInfo(unit.Id, unit.HeroVisual, unit.GetVisualWithoutWeapon(), unit.IsWoman);

        // Strangers wear armour that the player has mastered, but no weapons.
        UnitCreateInfo stranger = null;
        if (TryGetRandomVisual(out string armour, out var character))
            stranger = CreateInfo(id: "", visual: armour, visualWithoutWeapon: armour, character.IsWoman);

        bool prefersHero = GameRandom.RollChance(0.4f);
        if (prefersHero)
            return hero ?? stranger;
        return stranger ?? hero;

        static UnitCreateInfo CreateInfo(string id, string visual, string visualWithoutWeapon, bool isWoman) =>
            new()
            {
                UnitId = id,
                Visual = visual,
                VisualWithoutWeapon = visualWithoutWeapon,
                AnimatorOverrideName = AnimationConst.GetAnimForWoman(isWoman),
            };
    }

    bool TryGetRandomPlayerUnit(out PlayerUnit unit)
    {
        unit = player
            .UnitStorage.BattleUnits.OfType<PlayerUnit>()
            .Where(hero => !walkingUnits.Exists(walker => walker.UnitId == hero.Id))
            .ToList()
            .PickRandom();
        return unit != null;
    }

    bool TryGetRandomVisual(out string visual, out CharacterConfig usedCharacterConfig)
    {
        visual = null;
        usedCharacterConfig = null;
        List<ItemArtifact> mastered =
        [
            .. (player.CraftStorage.AllCraftData.GetValueOrDefault(HousesConst.WORKSHOP_HOUSE)?.CraftItems.Values ?? [])
                .Where(recipe => recipe.RecipeUpgradesData.CompletedUpgradesCount > 0)
                .Select(recipe => recipe.MainItemResult)
                .OfType<ItemArtifact>(),
        ];
        var body = mastered.FindAll(item => item.Config.Slot == ArtifactSlot.BODY).PickRandom();
        if (body == null)
            return false;

        DyeConfig dye = null;
        if (GameRandom.RollChance(0.5f))
            dye = clientConfigs.Value.DyesConfig.Dyes.FindAll(known => known.VisualId != "default").PickRandom();

        ItemArtifact helmet = null;
        if (GameRandom.RollChance(0.33f))
            helmet = mastered.FindAll(item => IsMatchingSet(item, body)).PickRandom();

        List<BattleVisualDto> worn = [CreateBattleVisualDto(body, dye)];
        if (helmet != null)
            worn.Add(CreateBattleVisualDto(helmet, dye));

        usedCharacterConfig = clientConfigs.Value.Characters.Characters.PickRandom();
        visual = modelConstructor.GetUnitBattleModelString(worn, out _, usedCharacterConfig);
        return true;
    }

    /// <summary>Whether the helmet has the type of the armour, and the same level or the one below.</summary>
    static bool IsMatchingSet(ItemArtifact helmet, ItemArtifact body) =>
        helmet.Config.Slot == ArtifactSlot.HEAD
        && CheckArmorTypeEquals(helmet.ArtifactType, body.ArtifactType)
        && body.ItemLevel - helmet.ItemLevel is 0 or 1;

    /// <summary>
    /// Whether two pieces of armour are of the same type. False for light armour, which is never combined.
    /// </summary>
    static bool CheckArmorTypeEquals(ArtifactType artifact, ArtifactType artifact2) =>
        artifact switch
        {
            Armor_Medium_Helmet or Armor_Medium_Body => artifact2 is Armor_Medium_Helmet or Armor_Medium_Body,
            Armor_Heavy_Helmet or Armor_Heavy_Body => artifact2 is Armor_Heavy_Helmet or Armor_Heavy_Body,
            Armor_Cloth_Helmet or Armor_Cloth_Body => artifact2 is Armor_Cloth_Helmet or Armor_Cloth_Body,
            _ => false,
        };

    static BattleVisualDto CreateBattleVisualDto(ItemArtifact artifact, DyeConfig dye) =>
        new()
        {
            ModelVisualId = artifact.GetVisualId(),
            SkinsVisualIds = [],
            Dyes = dye == null ? [] : [new() { DyeVisualId = dye.VisualId }],
        };
}
