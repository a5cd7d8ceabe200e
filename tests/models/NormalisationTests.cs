/*
 * Checks how ModelSettings turns a list of worn items, an optional hero, load options and a skin
 * into the final list of parts. Each test starts from a fresh copy of a small JSON database, which
 * the constructor initialises before Normalise asks it for a model. The tests compare part names
 * in order, the written text of single parts, or the errors collected by the model and the log.
 * Two more tests create models in sequence to show that the shared records stay unchanged.
 */
namespace Korvo.Tests.Models;

using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

[Collection(nameof(SingleClientCollection))]
public sealed class NormalisationTests
{
    /// <summary>
    /// The records are built to collide. Mail and gilded share the slot Armor and the extra part
    /// sleeve, but gilded brings its own sleeve colour. Cap and helm share the slot Helmet and both
    /// affect the hair. Head and wig each bring a part for the slot Hair. Many expected strings
    /// below depend on these details, so a changed record can affect several tests.
    /// </summary>
    const string Parts = """
        { PrefabGroups: [{ Prefabs: [
          { AssetKey: 'torso', PrefabType: 'Armor' }, { AssetKey: 'ghost', PrefabType: 'Body' },
          { AssetKey: 'sword', PrefabType: 'Weapon', LodsName: ['small'] },
          { AssetKey: 'head', PrefabType: 'Head', AdditionalAssets: [{ AssetName: 'hair' }, { AssetName: 'beard' }] },
          { AssetKey: 'hair', PrefabType: 'Hair' }, { AssetKey: 'flat_hair', PrefabType: 'Hair' }, { AssetKey: 'beard', PrefabType: 'Beard' },
          { AssetKey: 'plume', PrefabType: 'Plume' }, { AssetKey: 'wig', PrefabType: 'Banner', AdditionalAssets: [{ AssetName: 'flat_hair' }] },
          { AssetKey: 'cap', PrefabType: 'Helmet', MorphId: 'cap', HideParts: [{ PrefabType: 'Hair', OverrideAssetKey: 'flat_hair' }, { PrefabType: 'Hair' }] },
          { AssetKey: 'helm', PrefabType: 'Helmet', HideParts: [
            { PrefabType: 'Beard', VisorMode: 'ShowOnOpenVisor' }, { PrefabType: 'Hair', OverrideAssetKey: 'flat_hair', VisorMode: 'DisableOnCloseVisor' }] },
          { AssetKey: 'mail', PrefabType: 'Armor', MorphId: 'wide', MorphArmorType: 'Leather', AdditionalAssets: [{ AssetName: 'sleeve' }] },
          { AssetKey: 'gilded', PrefabType: 'Armor',
            AdditionalAssets: [{ AssetName: 'sleeve', OverrideColor: true, ColorDatas: [{ Color1: 'FFFF00', Color2: 'FFFF00' }] }] },
          { AssetKey: 'sleeve', PrefabType: 'LeftShoulder', CopyColorFrom: 'Armor', ExcludeChannelsWhenCopy: ['Channel_C_D'],
            GetMorphIdFrom: 'Armor', IsUniversalMorph: true },
          { AssetKey: 'cloak', PrefabType: 'Cloak', GetMorphIdFrom: 'Armor', CustomMeshmorphSettings: [
            { ArmorMeshMorphId: 'wideL', MeshmorphSettings: [{ MeshmorphId: 'one', MeshmorphWeight: 10 }] },
            { ArmorMeshMorphId: 'wideL;Helmet:cap', MeshmorphSettings: [{ MeshmorphId: 'both', MeshmorphWeight: 20 }] }] }
        ] }] }
        """;

    /// <summary>
    /// Field initialisers run before the constructor body, so messages from InitDatabase are
    /// recorded too. Tests that expect an empty log thereby also require that the database above
    /// loads without complaints.
    /// </summary>
    readonly List<string> _log = LogRecorder.StartRecording().Records;
    readonly ModelSettings _settings = Json.Read<ModelSettings>(Parts);
    readonly CharacterConfig _hero = new()
    {
        Body = new() { ModelName = "torso" },
        Head = new() { ModelName = "head" },
    };

    public NormalisationTests() => _settings.InitDatabase();

    /// <summary>
    /// Items in worn are separated by spaces, which become @ behind the hmn prefix: "mail gilded"
    /// is sent as "hmn@mail@gilded". Item text must therefore contain no spaces of its own. A skin
    /// gets a leading @, and without one the overrides hold null.
    /// </summary>
    UnitModelData Normalise(
        string worn,
        CharacterConfig character = null,
        AdditionalUnitLoadSettings options = null,
        string skin = null
    )
    {
        _settings.GetCorrectModelParts(
            "hmn@" + worn.Replace(' ', '@'),
            out var data,
            character,
            options,
            new(null, null, null) { SkinOverrides = skin == null ? null : "@" + skin }
        );
        return data;
    }

    /// <summary>Checks the hero's parts. Their order identifies stored portraits, so it must not change.</summary>
    void AssertParts(string worn, string expected, bool opensVisor = false)
    {
        var model = Normalise(worn, _hero, new(isNeedOpenVisor: opensVisor));
        // The comparison includes the order, so a part that merely moves to another place fails
        // the test.
        Assert.Equal(expected.Split(' '), model.GetUsedModelNames());
        Assert.Empty(_log);
    }

    [Fact]
    public void Armour_replaces_the_heros_own_body()
    {
        // With nothing worn, the hero supplies torso and head, and the extra parts of the head
        // follow.
        AssertParts(worn: "", "torso head hair beard");
        // Extra parts come after the main parts, in the order of their owners: the sleeve of the
        // mail precedes the hair and beard of the head.
        AssertParts(worn: "mail", "mail head sleeve hair beard"); // The mail has an extra part for the sleeve.
    }

    [Fact]
    public void Of_two_items_for_the_same_slot_only_the_first_is_shown()
    {
        AssertParts(worn: "mail gilded", "mail head sleeve hair beard"); // Two suits of armour.
        // The rejected helm must not apply its rules either: with the visor closed it would hide
        // the beard, which is still expected here.
        AssertParts(worn: "sword cap helm", "sword cap torso head flat_hair beard"); // Two helmets.
        AssertParts(worn: "mail gilded cap helm", "mail cap head sleeve flat_hair beard"); // Two of both.
    }

    /// <summary>The hero's own body counts as armour. The hair takes the free place of the ghost's body.</summary>
    [Fact]
    public void The_body_of_a_ghost_is_not_shown_below_armour() =>
        AssertParts(worn: "ghost sword", "hair sword torso head beard");

    /// <summary>The cap has a rule for each: one hides the hair, the other replaces it by flat hair.</summary>
    [Fact]
    public void Hair_that_a_helmet_both_hides_and_replaces_is_replaced() =>
        AssertParts(worn: "cap", "cap torso head flat_hair beard");

    /// <summary>
    /// The helm has two rules with different modes. ShowOnOpenVisor hides the beard unless the
    /// visor is open. DisableOnCloseVisor removes the hair while it is closed and swaps it for
    /// flat_hair while it is open.
    /// </summary>
    [Fact]
    public void A_helmet_shows_the_beard_and_flat_hair_only_when_its_visor_is_open()
    {
        AssertParts(worn: "helm", "helm torso head", opensVisor: false);
        AssertParts(worn: "helm", "helm torso head flat_hair beard", opensVisor: true);
        AssertParts(worn: "helm plume", "helm plume torso head", opensVisor: true); // A plume keeps it closed.
    }

    /// <summary>
    /// The sleeve joins MorphId wide and the leather type into wideL. Added as an extra part, it
    /// takes both colours and the scale 0.5 from the mail. Worn by itself, it takes the first layer
    /// but keeps its own second one, which Channel_C_D excludes. Gilded's OverrideColor beats the
    /// copied red. For the cloak, the entry that also names the cap wins over plain wideL, giving
    /// both,20 instead of one,10. The sword uses its single LOD name even at level 3.
    /// </summary>
    [Theory]
    [InlineData(
        "mail;c:#f00,#f00;c:#00f,#00f;s:0.5",
        "sleeve;m:wideL;pt:LeftShoulder;c:#FF0000FF,#FF0000FF;c:#0000FFFF,#0000FFFF;s:0.5"
    )]
    [InlineData(
        "mail;c:#f00,#f00;c:#00f,#00f sleeve;c:#000,#000;c:#000,#000",
        "sleeve;m:wideL;pt:LeftShoulder;mtl:sleeve;c:#FF0000FF,#FF0000FF;c:#000000FF,#000000FF;s:1"
    )]
    [InlineData("gilded;c:#f00,#f00", "sleeve;pt:LeftShoulder;c:#FFFF00FF,#FFFF00FF;s:1")]
    [InlineData("mail cloak", "cloak;cm:l,100,one,10,;l:1;pt:Cloak;mtl:cloak;s:1")]
    [InlineData("mail cloak cap", "cloak;cm:l,100,both,20,;l:1;hm:1;pt:Cloak;mtl:cloak;s:1")]
    [InlineData("torso cloak", "cloak;cm:,100,;l:1;pt:Cloak;mtl:cloak;s:1")]
    [InlineData("sword", "sword;pt:Weapon;mtl:small;s:1")]
    public void Parts_inherit_colours_and_morphs_from_the_item_they_belong_to(string worn, string part) =>
        Assert.Equal(
            part,
            Normalise(worn, options: new(lodLevel: 3)).FindPartData(part.Split(';')[0]).GetSourceString()
        );

    [Fact]
    public void A_skin_replaces_its_slot_and_its_extra_parts_share_its_glow()
    {
        var glow = new RarityInfo();
        // The glow is stored under the name of the skin, not of the torso that it replaces. The
        // sleeve has no entry of its own, so it can get this glow only through the mail.
        var options = new AdditionalUnitLoadSettings { RarityInfos = { ["mail"] = glow } };
        var data = Normalise("torso sword", options: options, skin: "mail");
        Assert.Equal(["mail", "sword", "sleeve"], data.GetUsedModelNames()); // The mail has an extra part: the sleeve.
        // Assert.Same compares references, so an equal copy would not pass.
        Assert.Same(glow, data.FindPartData("sleeve").RarityInfo);
    }

    /// <summary>
    /// All these models come from the same _settings and _hero. If creating the knight wrote its
    /// yellow sleeve or flat hair into a shared record, the second red mail or bare hero would come
    /// out differently.
    /// </summary>
    [Fact]
    public void Creating_a_model_does_not_affect_later_ones()
    {
        string mailBefore = CreateRedMail();
        string bodyBefore = CreateBareHero();

        // The knight has the sleeve of the mail in another colour, and the head of the hero with other hair.
        CreateKnight(cloak: new() { ModelName = "cloak" });

        Assert.Equal(mailBefore, CreateRedMail());
        Assert.Equal(bodyBefore, CreateBareHero());

        string CreateRedMail() => Normalise("mail;c:#f00,#f00", _hero).GetResultModel();
        string CreateBareHero() => Normalise("", _hero).GetResultModel();
    }

    [Fact]
    public void Creating_a_model_changes_none_of_the_records_it_is_created_from()
    {
        var cloak = new PartData { ModelName = "cloak" };
        // The objects are passed by reference, so they are saved as text first; keeping a second
        // reference would show the same changes on both sides.
        string partsBefore = Json.Write(_settings);
        string heroBefore = Json.Write(_hero);

        CreateKnight(cloak);

        Assert.Equal(partsBefore, Json.Write(_settings));
        Assert.Equal(heroBefore, Json.Write(_hero));
        // A bare name and the default scale mean that no slot, material or morph was written into
        // the caller's own cloak.
        Assert.Equal("cloak;s:1", cloak.GetSourceString());
    }

    /// <summary>Creates a model that changes colours, hides parts, and replaces others.</summary>
    void CreateKnight(PartData cloak) =>
        Normalise(
            "gilded helm",
            _hero,
            new(isNeedOpenVisor: true, lodLevel: 0) { AdditionalItems = [cloak], RarityInfos = { ["head"] = new() } }
        );

    [Fact]
    public void Unknown_parts_are_logged_and_skipped()
    {
        var model = Normalise("nothing sword nobody", options: new(isNeedSaveErrors: true));
        // No hero is passed here, so no body or head is filled in and the sword remains alone.
        Assert.Equal(["sword"], model.GetUsedModelNames());
        Assert.Equal("Can't detect model part nothing\nCan't detect model part nobody\n", model.GetErrors());
        Assert.Equal(2, _log.Count);
    }

    /// <summary>The head brings hair and a beard. The wig brings flat hair, for which there is no place then.</summary>
    [Fact]
    public void The_extra_part_of_an_item_is_logged_and_skipped_if_its_slot_is_taken()
    {
        const string Error = "Can't add additional part Hair because part already exist. Part key flat_hair\n";
        var model = Normalise("head wig", options: new(isNeedSaveErrors: true));
        // The wig itself stays, because its slot Banner is free. What is lost is its flat_hair, as
        // the hair of the head came first.
        Assert.Equal(["head", "wig", "hair", "beard"], model.GetUsedModelNames());
        Assert.Equal(Error, model.GetErrors());
        Assert.Single(_log);

        // An unknown part before them makes no difference, but is also logged.
        _log.Clear();
        model = Normalise("nothing head wig", options: new(isNeedSaveErrors: true));
        Assert.Equal(["head", "wig", "hair", "beard"], model.GetUsedModelNames());
        // Unknown names are reported before the clash of extra parts, and the errors of the
        // previous model do not carry over.
        Assert.Equal("Can't detect model part nothing\n" + Error, model.GetErrors());
        Assert.Equal(2, _log.Count);
    }

    [Fact]
    public void Errors_in_the_model_database_are_reported()
    {
        // These settings are separate from _settings but write to the same log. The constructor
        // has already initialised the valid database, which must have added no line.
        Json.Read<ModelSettings>(
                """
                { PrefabGroups: [{ Prefabs: [
                  {},
                  { AssetKey: 'twin', PrefabType: 'Armor' }, { AssetKey: 'twin', PrefabType: 'Armor' },
                  { AssetKey: 'typeless' },
                  { AssetKey: 'mail', PrefabType: 'Armor', AdditionalAssets: [{}, { AssetName: 'no_such_sleeve' }] },
                  { AssetKey: 'helm', PrefabType: 'Helmet', HideParts: [{ OverrideAssetKey: 'no_such_hair' }] }
                ] }] }
                """
            )
            .InitDatabase();
        // Assert.Collection requires exactly one line per check, in this order, which follows the
        // order of the records above. The quoted fragments must match the logged spelling letter
        // by letter.
        Assert.Collection(
            _log,
            line => Assert.Contains("Emty asset", line),
            line => Assert.Contains("dublicate item twin", line),
            line => Assert.Contains("<None> type", line),
            line => Assert.Contains("emty additional", line),
            line => Assert.Contains("Additional asset <no_such_sleeve>", line),
            line => Assert.Contains("Override asset <no_such_hair>", line)
        );
    }
}
