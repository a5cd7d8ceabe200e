namespace Korvo.Tests.Models;

using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

[Collection(nameof(SingleClientCollection))]
public sealed class NormalisationTests
{
    const string Parts = """
        { PrefabGroups: [{ Prefabs: [
          { AssetKey: 'bare', PrefabType: 'Armor' }, { AssetKey: 'ghost', PrefabType: 'Body' },
          { AssetKey: 'sword', PrefabType: 'Weapon', LodsName: ['small'] },
          { AssetKey: 'head', PrefabType: 'Head', AdditionalAssets: [{ AssetName: 'hair' }, { AssetName: 'beard' }] },
          { AssetKey: 'hair', PrefabType: 'Hair' }, { AssetKey: 'flat', PrefabType: 'Hair' }, { AssetKey: 'beard', PrefabType: 'Beard' },
          { AssetKey: 'plume', PrefabType: 'Plume' }, { AssetKey: 'wig', PrefabType: 'Banner', AdditionalAssets: [{ AssetName: 'flat' }] },
          { AssetKey: 'cap', PrefabType: 'Helmet', MorphId: 'cap', HideParts: [{ PrefabType: 'Hair', OverrideAssetKey: 'flat' }, { PrefabType: 'Hair' }] },
          { AssetKey: 'helm', PrefabType: 'Helmet', HideParts: [
            { PrefabType: 'Beard', VisorMode: 'ShowOnOpenVisor' }, { PrefabType: 'Hair', OverrideAssetKey: 'flat', VisorMode: 'DisableOnCloseVisor' }] },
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

    readonly List<string> _log = LogRecorder.StartRecording().Records;
    readonly ModelSettings _settings = Json.Read<ModelSettings>(Parts);
    readonly CharacterConfig _hero = new()
    {
        Body = new() { ModelName = "bare" },
        Head = new() { ModelName = "head" },
    };

    public NormalisationTests() => _settings.InitDatabase();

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

    [Theory]
    [InlineData("", false, "bare head hair beard")] // The hero's own parts.
    // Of two suits and two helmets, the first counts. The mail adds a sleeve. The cap both hides the hair and replaces
    // it by flat hair, and replacing has priority.
    [InlineData("mail gilded cap helm", false, "mail cap head sleeve flat beard")]
    // The hero's own body replaces the ghost's. Its free place in the list goes to the hair.
    [InlineData("ghost sword", false, "hair sword bare head beard")]
    // A closed helm hides hair and beard. An open one shows the beard and flat hair. With a plume, it cannot be opened.
    [InlineData("helm", false, "helm bare head")]
    [InlineData("helm", true, "helm bare head flat beard")]
    [InlineData("helm plume", true, "helm plume bare head")]
    public void Each_slot_gets_one_part_and_worn_items_come_before_the_heros_own_parts(
        string worn,
        bool opensVisor,
        string loaded
    )
    {
        Assert.Equal(
            loaded,
            string.Join(' ', Normalise(worn, _hero, new(isNeedOpenVisor: opensVisor)).GetUsedModelNames())
        );
        Assert.Empty(_log);
    }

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
    [InlineData("bare cloak", "cloak;cm:,100,;l:1;pt:Cloak;mtl:cloak;s:1")]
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
        var options = new AdditionalUnitLoadSettings { RarityInfos = { ["mail"] = glow } };
        var data = Normalise("bare sword", options: options, skin: "mail");
        Assert.Equal(["mail", "sword", "sleeve"], data.GetUsedModelNames());
        Assert.Same(glow, data.FindPartData("sleeve").RarityInfo);
    }

    [Fact]
    public void Creating_a_model_does_not_affect_later_ones()
    {
        string Plain() => Normalise("mail;c:#f00,#f00", _hero).GetResultModel() + Normalise("", _hero).GetResultModel();
        var cloak = new PartData { ModelName = "cloak" };
        string first = Plain();
        string database = Json.Write(_settings);
        string hero = Json.Write(_hero);
        string cloakBefore = cloak.GetSourceString();

        Normalise(
            "gilded helm",
            _hero,
            new(isNeedOpenVisor: true, lodLevel: 0) { AdditionalItems = [cloak], RarityInfos = { ["head"] = new() } }
        );

        Assert.Equal(first, Plain());
        Assert.Equal(database, Json.Write(_settings));
        Assert.Equal(hero, Json.Write(_hero));
        Assert.Equal(cloakBefore, cloak.GetSourceString());
    }

    [Fact]
    public void Parts_that_do_not_fit_are_logged_and_skipped()
    {
        // There is no part "nothing". The head adds hair, and so there is no place for the flat hair of the wig.
        var data = Normalise("nothing head wig", options: new(isNeedSaveErrors: true));
        Assert.Equal(["head", "wig", "hair", "beard"], data.GetUsedModelNames());
        Assert.Equal(
            "Can't detect model part nothing\nCan't add additional part Hair because part already exist. Part key flat\n",
            data.GetErrors()
        );
        Assert.Equal(2, _log.Count);
    }

    [Fact]
    public void Errors_in_the_model_database_are_reported()
    {
        Json.Read<ModelSettings>(
                """
                { PrefabGroups: [{ Prefabs: [
                  {},
                  { AssetKey: 'a', AdditionalAssets: [{}, { AssetName: 'b' }], HideParts: [{ OverrideAssetKey: 'c' }] },
                  { AssetKey: 'a' }
                ] }] }
                """
            )
            .InitDatabase();
        Assert.Collection(
            _log,
            line => Assert.Contains("Emty asset", line), // The first entry has no key.
            line => Assert.Contains("dublicate item a", line), // The third has that of the second.
            // The second has no type, an additional part without a name, and two names of parts that do not exist.
            line => Assert.Contains("<None> type", line),
            line => Assert.Contains("emty additional", line),
            line => Assert.Contains("Additional asset <b>", line),
            line => Assert.Contains("Override asset <c>", line)
        );
    }
}
