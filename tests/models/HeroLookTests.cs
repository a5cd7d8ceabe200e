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
    public void A_hero_model_includes_the_equipment_and_each_kind_of_portrait_has_its_own_id()
    {
        Assert.Equal(Sword + "_weapon", FindPart(Conrad.Visual, PrefabType.Weapon).ModelName);
        Assert.Null(FindPart(Conrad.GetVisualWithoutWeapon(), PrefabType.Weapon));
        Assert.Equal(Armour + "_armor_coarse", FindPart(Conrad.GetVisualWithLOD0(), PrefabType.Armor).ModelToLoad);

        // The portrait with the next rarity is of the same kind, and replaces the current one.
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

        string preview = Conrad.HeroVisual;
        Assert.Equal(Rarity.Rare, FindPart(preview, PrefabType.Armor).RarityInfo.Rarity);
        Assert.True(coat.TryGetColorModifications(out var dye, isWoman: false));
        Assert.Equal($"{dye[0].LayerColor}", $"{FindPart(preview, PrefabType.Armor).ColorData[0]}");
        Assert.Equal(before, Conrad.Visual);
        Assert.Equal(PowerOfPreview, Conrad.PowerChange);
        Assert.Equal("BODY", Conrad.ChangedSlot);

        // The perks of the preview do not change the server's record.
        Conrad.SetTempPerks(["perk_rally"]);
        Assert.Equal("perk_of_record", Assert.Single(record.UnitPerks).Id);

        if (isKept)
            Conrad.ApplyTempServerData(coat);
        else
            Conrad.ResetTempServerData();
        Assert.Equal(isKept ? preview : before, Conrad.HeroVisual);
        Assert.Equal(0, Conrad.PowerChange);
        Assert.Equal(isKept, Conrad.ItemBySlot(ArtifactSlot.BODY) == coat);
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

        // The screen closes.
        Conrad.ArtifactSlots[ArtifactSlot.BODY].SetOriginalArtifact(coat);
        Conrad.ResetOnlyVisual();
        Assert.Equal(before, Conrad.Visual);
    }
}
