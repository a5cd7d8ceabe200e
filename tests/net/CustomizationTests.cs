namespace Korvo.Tests.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote.RemoteData;
using Korvo.Settings.Content;

/// <summary>A request for a new appearance contains only the differences from the item.</summary>
public sealed class CustomizationTests : IDisposable
{
    const string Tables = """
        {
          "ItemArtifacts": [
            {"ID":"oak","VisualId":"oak","SkinSlots":["rim","boss"]}, {"ID":"twin","VisualId":"twin"}, {"ID":"gold","VisualId":"gold"},
            {"ID":"iron","VisualId":"iron","Rarity":1,"SkinSlots":["rim","boss"]}, {"ID":"iron_rare","VisualId":"iron","Rarity":3}
          ],
          "ItemSkinTemplate": [{"Id":"ivy","VisualId":"ivy","Slot":"rim"}, {"Id":"rope","VisualId":"rope","Slot":"hilt;rim"},
            {"Id":"spike","VisualId":"spike","Slot":"boss"}],
          "DyeTemplates": [{"Id":"red"}, {"Id":"blue"}],
          "PatternTemplates": [{"Id":"star","VisualId":"star"}, {"Id":"moon","VisualId":"moon"}],
          "TransmogTemplates": [{"Id":"as_iron","VisualId":"iron"}, {"Id":"as_twin","VisualId":"twin"}, {"Id":"as_gold","VisualId":"gold"},
            {"Id":"as_oak","VisualId":"oak"}]
        }
        """;

    const string Looks = """
        {
          "ArtifactsConfig": {"Artifacts": [
            {"Id":"oak","PartData":{"ModelName":"round"}}, {"Id":"twin","PartData":{"ModelName":"round"}},
            {"Id":"iron","PartData":{"ModelName":"kite"}}, {"Id":"gold","PartData":{"ModelName":"sun"}}
          ]},
          "Skins": {"Skins": [{"Id":"ivy","BannedItems":["iron"]}, {"Id":"rope"}, {"Id":"spike"}]},
          "DyesConfig": {"Dyes": [{"VisualId":"red"}, {"VisualId":"blue"}]},
          "ShieldPatternsConfig": {"Patterns": [{"VisualId":"star"}, {"VisualId":"moon"}]}
        }
        """;

    // Three worn shields, the skins on them, and what is in the inventory. "plain" is an undecorated oak shield. "fancy"
    // is one with ivy on its rim, red dye and a star. "masked" is an iron shield with ivy that looks like an oak shield.
    const string Owned = """
        [
          {"Id":"plain","TemplateId":"oak","Status":2},
          {"Id":"fancy","TemplateId":"oak","Status":2,"Customization":{"Skins":[{"SkinUid":"ivy1"}],"Dyes":[{"DyeTemplate":"red"}],"PatternId":"star"}},
          {"Id":"masked","TemplateId":"iron","Status":2,"Customization":{"Skins":[{"SkinUid":"ivy2"}],"TransmogTemplate":"as_oak"}},
          {"Id":"ivy1","TemplateId":"ivy","Types":22,"Status":2}, {"Id":"ivy2","TemplateId":"ivy","Types":22,"Status":2},
            {"Id":"rope1","TemplateId":"rope","Types":22,"Status":1},
          {"Id":"with_rune","TemplateId":"iron","Status":1,"Customization":{"Rune":{"Id":"fire"}}},
            {"Id":"locked","TemplateId":"iron","Status":1,"Locked":true},
          {"Id":"spare","TemplateId":"iron_rare","Status":1}, {"Id":"twin1","TemplateId":"twin","Status":1}
        ]
        """;

    readonly ClientServerPair _pair = new();

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// "rim:rope(rope1)" puts the skin rope on the rim, and uses the player's item rope1. "-" removes what is there.
    /// </summary>
    [Theory]
    [InlineData("fancy", "", "")]
    [InlineData("fancy", "ivy red star", "")] // It already looks like this.
    [InlineData("fancy", "rope spike blue moon", "rim:rope(rope1) boss:spike() blue moon")] // There is no spike yet.
    [InlineData("fancy", "-rim -boss -dye -pattern -look", "rim:-(ivy1) -dye -pattern")] // The rest was never added.
    [InlineData("plain", "-rim -dye -pattern -look", "")]
    // Ivy does not fit the iron shield.
    [InlineData("fancy", "as_iron", "rim:-(ivy1) as_iron(spare)")]
    [InlineData("fancy", "rope as_iron", "rim:rope(rope1) as_iron(spare)")]
    [InlineData("plain", "ivy as_iron", "as_iron(spare)")]
    [InlineData("plain", "as_twin", "")] // Twin and oak have the same model.
    [InlineData("plain", "as_gold", "")] // The player has no gold shield to use up.
    [InlineData("masked", "as_twin", "")] // Twin and oak have the same model.
    [InlineData("masked", "-look", "rim:-(ivy2) -look")] // It is the iron shield again.
    public void A_customization_request_contains_only_the_changes(string shield, string chosen, string expected)
    {
        var config = _pair.GetService<DynamicConfig>();
        var storage = _pair.GetService<ArtifactsStorage>();
        config.UpdateConfig(Json.Read<DynamicConfig>(Tables));
        _pair.GetService<SpecialReactiveProperty<ClientConfigs>>().Value = Json.Read<ClientConfigs>(Looks);
        storage.UpdateInventory(Json.Read<List<InventoryItemDto>>(Owned), []);
        var item = (ItemArtifact)storage.EquippedItems[shield];
        var choice = chosen.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(CreateOption).ToList();
        var chosenLook = choice.OfType<ItemTransmog>().SingleOrDefault();
        ItemSkin nothingChosen = null; // Slots without a choice contain null.

        var request = new AddCustomizationModel();
        request.AddSkinData(item, [nothingChosen, .. choice.OfType<ItemSkin>()], chosenLook, storage);
        request.AddColorData(item, choice.OfType<ItemDye>().SingleOrDefault());
        request.AddPatternData(item, choice.OfType<ItemShieldPattern>().SingleOrDefault());
        var usedUp = request.AddTransmogData(item, chosenLook);

        var look = request.TransmogDetails;
        string newLook = request.IsHaveTransmog ? $"{look.TransmogTemplateId}({look.TransmogId})" : null;
        string[] changes =
        [
            .. request.SkinDetails.Select(x =>
                $"{x.CustomizationType}:{(x.ResetSkin ? "-" : x.SkinTemplateId)}({x.SkinId})"
            ),
            request.ColorDetails.ResetColor ? "-dye" : request.ColorDetails.ColorTemplateId,
            request.PatternDetails.ResetPattern ? "-pattern" : request.PatternDetails.PatternId,
            look.ResetTransmog ? "-look" : newLook,
        ];
        Assert.Equal(expected, string.Join(' ', changes.OfType<string>()));
        Assert.Equal(request.PatternDetails.PatternId, request.PatternId);
        Assert.Equal(request.TransmogDetails.TransmogId, usedUp?.Uid);
    }

    ItemBase CreateOption(string name) =>
        name switch
        {
            "-rim" or "-boss" => _pair.GetService<ItemSkin_clear.FactoryClear>().Create(name[1..]),
            "-dye" => _pair.GetService<ItemDye_clear.FactoryClear>().Create(),
            "-pattern" => _pair.GetService<ItemShieldPattern_clear.FactoryClear>().Create(),
            "-look" => _pair.GetService<ItemTransmog_clear.FactoryClear>().Create(),
            ['a', 's', ..] => _pair
                .GetService<ItemTransmog.Factory>()
                .Create(_pair.GetService<DynamicConfig>().TransmogTemplates.Single(x => x.Id == name)),
            "red" or "blue" => CreatePiece(ItemType.DYE, name),
            "star" or "moon" => CreatePiece(ItemType.SHIELD_PATTERN, name),
            _ => CreatePiece(ItemType.SKIN, name),
        };

    ItemBase CreatePiece(ItemType type, string template) =>
        _pair.GetService<ItemFactory>().GetItem(new() { TemplateId = template, Types = type }, null, Rarity.None);
}
