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
    const int PowerOfPreview = 7; // How much stronger the hero is with the previewed item.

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
            Rating = Conrad.Rating + PowerOfPreview,
            EquippedVisualItems = [.. worn],
            UnitPerks = [new() { Id = "perk_of_record" }],
            CalculateParameters = [],
        };

    [Fact]
    public void The_model_of_a_hero_includes_his_equipment()
    {
        Assert.Equal(Sword + "_weapon", FindPart(Conrad.Visual, PrefabType.Weapon).ModelName);
        Assert.Null(FindPart(Conrad.GetVisualWithoutWeapon(), PrefabType.Weapon));

        // In spite of its name, this is the model with fewer details.
        Assert.Equal(Armour + "_armor_coarse", FindPart(Conrad.GetVisualWithLOD0(), PrefabType.Armor).ModelToLoad);
    }

    [Fact]
    public void Each_kind_of_portrait_has_its_own_id()
    {
        var hero = GetHero("hero_1");
        AssertPortrait(hero.AvatarData, hero.Id, Rarity.Common);
        AssertPortrait(hero.BattleResultAvatarData, hero.Id + "_rarity_none", Rarity.None);
        AssertPortrait(hero.BattleAvatarData, hero.Id + "_battle_card", Rarity.None);

        // This one is of the same kind as the first, but with the next rarity.
        AssertPortrait(hero.NextRarityAvatarData, hero.Id, Rarity.Uncommon);

        static void AssertPortrait(AvatarSourceData portrait, string id, Rarity rarity)
        {
            Assert.Equal(id, portrait.CacheId);
            Assert.Equal(rarity, portrait.Rarity);
        }
    }

    [Fact]
    public void In_her_portrait_Gwyneth_moves_like_a_woman_and_poses_like_an_archer()
    {
        var portrait = GetHero("hero_1").AvatarData;
        Assert.Equal("Female", portrait.AnimatorOverride);
        Assert.Equal("archer", portrait.PhotoPresetId);
    }

    /// <summary>HeroVisual is the model with the preview, and Visual the one without.</summary>
    [Fact]
    public void A_previewed_item_is_shown_with_its_glow_and_dye()
    {
        string before = Conrad.Visual;
        var coat = PreviewDyedCoat();
        Assert.Equal(before, Conrad.Visual);

        var armour = FindPart(Conrad.HeroVisual, PrefabType.Armor);
        Assert.Equal(Rarity.Rare, armour.RarityInfo.Rarity); // Decides how the coat glows.
        Assert.True(coat.TryGetColorModifications(out var dye, isWoman: false));
        Assert.Equivalent(dye[0].LayerColor, armour.ColorData[0]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_a_preview_the_hero_wears_the_item_only_if_it_was_kept(bool isKept)
    {
        string before = Conrad.Visual;
        var coat = PreviewDyedCoat();
        string preview = Conrad.HeroVisual;
        Assert.NotEqual(before, preview);
        Assert.Equal("BODY", Conrad.ChangedSlot);
        Assert.Equal(PowerOfPreview, Conrad.PowerChange);

        if (isKept)
            Conrad.ApplyTempServerData(coat);
        else
            Conrad.ResetTempServerData();
        Assert.Equal(isKept ? preview : before, Conrad.HeroVisual);
        Assert.Equal(isKept, Conrad.ItemBySlot(ArtifactSlot.BODY) == coat);
        Assert.Equal(0, Conrad.PowerChange); // Nothing is previewed any more.
    }

    /// <summary>Lets Conrad try on a rare coat, which the server answers with his new power.</summary>
    ItemArtifact PreviewDyedCoat()
    {
        var coat = CreatePiece(
            "chr_body_light_01",
            Rarity.Rare,
            new() { Skins = [], Dyes = [new() { DyeTemplate = "dye_night" }] }
        );
        Conrad.AddTempArtifact(coat);
        Conrad.SetTempServerData(CreateHeroRecord(Sword, "chr_body_light_01"), coat);
        return coat;
    }

    [Fact]
    public void Previewed_perks_do_not_change_the_record_of_the_server()
    {
        var coat = CreatePiece("chr_body_light_01", Rarity.Rare);
        var record = CreateHeroRecord(Sword, "chr_body_light_01");
        Conrad.AddTempArtifact(coat);
        Conrad.SetTempServerData(record, coat);
        Conrad.SetTempPerks(["perk_rally"]);
        Assert.Equal("perk_of_record", Assert.Single(record.UnitPerks).Id);
    }

    /// <summary>The player selects a colour for one layer. The dye of the item has colours for four layers.</summary>
    [Theory]
    [InlineData(false, 0, false, 1, 0)] // Without a dye, the item only gets the selected colour.
    [InlineData(true, 0, false, 4, 0)] // With one, it replaces the dye's colour for this layer.
    [InlineData(true, 7, false, 1 + 4, 0)] // A colour for another layer comes before those of the dye.
    [InlineData(true, 0, true, 0, -1)] // All colours are reset.
    public void A_selected_dye_is_combined_with_the_dye_of_the_item(
        bool isDyed,
        int selectedLayer,
        bool isReset,
        int colourCount,
        int indexOfSelected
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
            IsNeedResetColor = isReset,
            ColorOverrideData = [new() { LayerIndex = selectedLayer, LayerColor = Pink }],
        };
        Conrad.ArtifactSlots[ArtifactSlot.BODY].SetOriginalArtifact(CreatePiece(Armour, Rarity.Common));

        // The helmet is only previewed. Its colours must not be added for each of Conrad's empty slots.
        var colours = Conrad
            .CollectModelOverrides(
                Conrad.ArtifactSlots,
                helmet,
                choice,
                selectTransmogData: null,
                isWoman: false,
                selectPatternData: null
            )
            .ColorOverrides;
        Assert.Equal(colourCount, colours.Count);
        Assert.Equal(indexOfSelected, colours.FindIndex(colour => colour.LayerColor == Pink));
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
            isWoman: false,
            rarityInfo: null
        );

        Conrad.ChangeModel(
            new() { ArtifactType = mail.Config.Type, PartOverrideData = transmog },
            new()
            {
                ArtifactType = mail.Config.Type,
                ColorOverrideData = [new() { ModelName = transmog.TargetModelName, LayerColor = Pink }],
            },
            selectPatternData: null,
            newSkins: ["skin_cloak_royal"],
            getRarityFromModelName: transmog.TargetModelName,
            resetSkinVisualIds: []
        );

        var armour = FindPart(Conrad.Visual, PrefabType.Armor);
        Assert.Equal(transmog.TargetModelName, armour.ModelName);
        Assert.Equal(Pink.Color1, armour.ColorData[0].Color1);
        Assert.Equal(Rarity.Rare, armour.RarityInfo.Rarity);
        Assert.Equal(Rarity.Rare, FindPart(Conrad.Visual, PrefabType.Cloak).RarityInfo.Rarity);

        // The screen closes.
        Conrad.ArtifactSlots[ArtifactSlot.BODY].SetOriginalArtifact(coat);
        Conrad.ResetOnlyVisual();
        Assert.Equal(before, Conrad.Visual);
    }
}
