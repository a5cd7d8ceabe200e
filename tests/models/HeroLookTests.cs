namespace Korvo.Tests.Models;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Models;

/// <summary>
/// The model strings of the player's heroes. Conrad starts with a sword and a dyed coat, Gwyneth with a bow.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class HeroLookTests : FigureFixture
{
    static readonly ColorData Pink = new() { Color1 = Color.Parse("FF00FF"), Color2 = Color.White };

    PlayerUnit Conrad => GetHero("hero_5");

    static PartData FindPart(string model, PrefabType slot) =>
        PartData.GetLoadingParts(model).Find(part => part.PrefabType == $"{slot}");

    ItemArtifact CreatePiece(string id, Rarity rarity, CustomizationData looks = null)
    {
        var record = new InventoryItemDto
        {
            Id = "new",
            TemplateId = $"{id}_{rarity}".ToLowerInvariant(),
            Types = ItemType.ITEM,
            Count = 1,
            Customization = looks ?? new(),
        };
        var piece = (ItemArtifact)Pair.GetService<ItemFactory>().GetItem(record, null, Rarity.None);
        piece.UpdateCustomizationData([]);
        return piece;
    }

    PlayerUnitDto CreateHeroRecord(params string[] worn) =>
        new()
        {
            Id = Conrad.Id,
            TemplateId = "hero_5",
            VisualId = "hero_5",
            Rating = Conrad.Rating + 7,
            EquippedVisualItems = [.. worn],
            UnitPerks = [new() { Id = "tried" }],
            CalculateParameters = [],
        };

    [Fact]
    public void A_hero_model_includes_the_equipment_and_each_portrait_has_its_own_id()
    {
        Assert.Equal(Sword + "_weapon", FindPart(Conrad.Visual, PrefabType.Weapon).ModelName);
        Assert.Null(FindPart(Conrad.GetVisualWithoutWeapon(), PrefabType.Weapon));
        Assert.Equal(Armour + "_armor_coarse", FindPart(Conrad.GetVisualWithLOD0(), PrefabType.Armor).ModelToLoad);

        var archer = GetHero("hero_1");
        Assert.Equal(
            [
                (archer.Id, Rarity.Common),
                (archer.Id + "_rarity_none", Rarity.None),
                (archer.Id + "_battle_card", Rarity.None),
                (archer.Id, Rarity.Uncommon),
            ],
            new[]
            {
                archer.AvatarData,
                archer.BattleResultAvatarData,
                archer.BattleAvatarData,
                archer.NextRarityAvatarData,
            }.Select(x => (x.CacheId, x.Rarity))
        );
        Assert.Equal("Female", archer.AvatarData.AnimatorOverride);
        Assert.Equal("archer", archer.AvatarData.PhotoPresetId);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_previewed_item_is_shown_with_glow_and_dye_until_kept_or_removed(bool isKept)
    {
        var before = Conrad.Visual;
        var record = CreateHeroRecord(Sword, "chr_body_light_01");
        var coat = CreatePiece(
            "chr_body_light_01",
            Rarity.Rare,
            new() { Skins = [], Dyes = [new() { DyeTemplate = "dye_night" }] }
        );
        Conrad.AddTempArtifact(coat);
        Conrad.SetTempServerData(record, coat);
        string tried = Conrad.HeroVisual;

        Assert.Equal(Rarity.Rare, FindPart(tried, PrefabType.Armor).RarityInfo.Rarity);
        Assert.True(coat.TryGetColorModifications(out var dye, false));
        Assert.Equal($"{dye[0].LayerColor}", $"{FindPart(tried, PrefabType.Armor).ColorData[0]}");
        Assert.Equal(before, Conrad.Visual);
        Assert.Equal(7, Conrad.PowerChange);
        Assert.Equal("BODY", Conrad.ChangedSlot);

        Conrad.SetTempPerks(["perk_rally"]);
        Assert.Equal("tried", Assert.Single(record.UnitPerks).Id);

        if (isKept)
            Conrad.ApplyTempServerData(coat);
        else
            Conrad.ResetTempServerData();
        Assert.Equal(isKept ? tried : before, Conrad.HeroVisual);
        Assert.Equal(0, Conrad.PowerChange);
        Assert.Equal(isKept, Conrad.ItemBySlot(ArtifactSlot.BODY) == coat);
    }

    [Theory]
    [InlineData(false, 0, false, 1, 0)] // a plain item gets the selected dye
    [InlineData(true, 0, false, 4, 0)] // a dyed item gets it in its own layer
    [InlineData(true, 7, false, 5, 0)] // a dye for a layer that the item does not have comes first
    [InlineData(true, 0, true, 0, -1)]
    public void A_selected_dye_is_combined_with_the_dye_of_the_item(
        bool isDyed,
        int layer,
        bool resets,
        int overrides,
        int placeOfChoice
    )
    {
        var helmet = CreatePiece(
            "chr_helms_light_01",
            Rarity.Common,
            isDyed ? new() { Skins = [], Dyes = [new() { DyeTemplate = "dye_night" }] } : null
        );
        var choice = new SelectColorData
        {
            ArtifactType = helmet.Config.Type,
            IsNeedResetColor = resets,
            ColorOverrideData = [new() { LayerIndex = layer, LayerColor = Pink }],
        };
        Conrad.ArtifactSlots[ArtifactSlot.BODY].SetOriginalArtifact(CreatePiece(Armour, Rarity.Common));
        // Four of his slots are empty, and the helmet counts once.
        var colours = Conrad
            .CollectModelOverrides(Conrad.ArtifactSlots, helmet, choice, null, false, null)
            .ColorOverrides;
        Assert.Equal(overrides, colours.Count);
        Assert.Equal(placeOfChoice, colours.FindIndex(x => x.LayerColor == Pink));
    }

    [Fact]
    public void Customisation_previews_end_when_the_screen_is_closed()
    {
        var before = Conrad.Visual;
        var coat = Conrad.ItemBody;
        var looks = BuiltContent.ClientConfigs.ArtifactsConfig;
        var mail = CreatePiece(Armour, Rarity.Rare);
        Conrad.ArtifactSlots[ArtifactSlot.BODY].SetOriginalArtifact(mail);
        var transmog = PartOverrideData.CreateReplacement(
            looks.GetArtifact(Armour),
            looks.GetArtifact("chr_body_medium_02"),
            false,
            null
        );

        Conrad.ChangeModel(
            new() { ArtifactType = mail.Config.Type, PartOverrideData = transmog },
            new()
            {
                ArtifactType = mail.Config.Type,
                ColorOverrideData = [new() { ModelName = transmog.TargetModelName, LayerColor = Pink }],
            },
            null,
            ["skin_cloak_royal"],
            transmog.TargetModelName,
            []
        );

        var armour = FindPart(Conrad.Visual, PrefabType.Armor);
        Assert.Equal(transmog.TargetModelName, armour.ModelName);
        Assert.Equal(Pink.Color1, armour.ColorData[0].Color1);
        Assert.Equal(Rarity.Rare, armour.RarityInfo.Rarity);
        Assert.Equal(Rarity.Rare, FindPart(Conrad.Visual, PrefabType.Cloak).RarityInfo.Rarity);

        Conrad.ArtifactSlots[ArtifactSlot.BODY].SetOriginalArtifact(coat);
        Conrad.ResetOnlyVisual();
        Assert.Equal(before, Conrad.Visual);
    }
}
