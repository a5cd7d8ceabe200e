/*
 * Turns short texts into inventory records and game items, for tests that run against a signed-in
 * client. The constructor loads the English texts and a small set of UI settings, then clears the
 * log, so that Errors starts empty. ParseRecord reads one word; SetInventory puts such records
 * straight into the client's storage, and CreateGear builds a single item from one. DescribeStacks
 * goes the other way and turns the template ids in stack keys back into short names, using the
 * same table.
 */
namespace Korvo.Tests.Items;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Settings;
using Korvo.Tests.UI;

/// <summary>
/// The base of tests with a signed-in player, the game's own tables and English texts. The player's items are written
/// as short texts.
/// </summary>
public abstract class ItemFixture : SignedInFixture
{
    /// <summary>Parts of the gear score. The level of the item adds one point for each level.</summary>
    protected const int PointsPerRarity = 2,
        PointsPerRuneLevel = 3;

    /// <summary>The health that each enchantment adds, according to the records of these tests.</summary>
    protected const int HealthOfEnchantments = 30;

    static readonly Lazy<string> English = new(() => SourceContent.CreateTextTable("en"));

    /// <summary>
    /// Maps a short name to the type and template id of a record. DescribeStacks replaces these ids
    /// wherever they occur in a key, so an id contained in another, such as stone_1 in stone_12,
    /// would garble the longer one.
    /// </summary>
    static readonly Dictionary<string, (ItemType Type, string Id)> ItemsByName = new()
    {
        ["sword"] = (ItemType.ITEM, "wpn_sword_warrior_02_common"),
        ["finesword"] = (ItemType.ITEM, "wpn_sword_warrior_02_uncommon"),
        ["raresword"] = (ItemType.ITEM, "wpn_sword_warrior_02_rare"),
        ["bow"] = (ItemType.ITEM, "wpn_bow_archer_03_rare"),
        ["shield"] = (ItemType.ITEM, "arm_shield_01_common"),
        ["helmet"] = (ItemType.ITEM, "chr_helms_heavy_02_rare"),
        ["hood"] = (ItemType.ITEM, "chr_helms_light_02_epic"),
        ["hat"] = (ItemType.ITEM, "chr_helms_cloth_02_legendary"),
        ["amulet"] = (ItemType.ITEM, "jwl_amulet_01_common"),
        ["rune"] = (ItemType.RUNE, "rune_ember_1"),
        ["charm"] = (ItemType.ENCHANT_ITEM, "ench_ward_2"),
        ["catalyst"] = (ItemType.CATALYST, "catalyst_01"),
        ["skin"] = (ItemType.SKIN, "skin_antlers"),
        ["stone"] = (ItemType.CRAFT_BOOSTER, "stone_1"),
        ["bigstone"] = (ItemType.CRAFT_BOOSTER, "stone_3"),
        ["scroll"] = (ItemType.TIME_SCROLL, "scroll_1"),
        ["dye"] = (ItemType.DYE, "dye_azure"),
        ["pattern"] = (ItemType.SHIELD_PATTERN, "pattern_sun"),
        ["wood"] = (ItemType.COIN, "wood"),
        ["nosword"] = (ItemType.ITEM, "lost_sword"),
        ["nocatalyst"] = (ItemType.CATALYST, "lost_catalyst"),
        ["nostone"] = (ItemType.CRAFT_BOOSTER, "lost_stone"),
    };

    protected ItemFixture(GameContent content = null)
        : base(content)
    {
        Localization.Init(DeviceLanguage.English);
        Localization.UpdateLocale(English.Value, English.Value, English.Value);
        var settings = Json.Read<UISettings>(
            """{"ArtifactTypeSettings":[{"ItemType":"Armor_Light_Helmet","Localization":"hood"}]}"""
        );
        settings.GearScoreSettings = new()
        {
            LevelMultiplier = 1,
            RarityMultiplier = PointsPerRarity,
            RuneMultiplier = PointsPerRuneLevel,
            PvpMultiplier = 5,
        };
        _pair.GetService<SpecialReactiveProperty<UISettings>>().Value = settings;
        // Clearing comes last: Errors reads the whole log, so a message from the setup would
        // otherwise count as an error of the test.
        _pair.Step(3).Log.Clear();
    }

    protected DynamicConfig Config => _pair.GetService<DynamicConfig>();
    protected ItemFactory Factory => _pair.GetService<ItemFactory>();
    protected ArtifactsStorage Storage => _pair.GetService<ArtifactsStorage>();
    /// <summary>
    /// Keeps the log lines with ERROR and drops everything up to the first bar, so "... ERROR
    /// ...|error_item_worn" yields "error_item_worn". Without a bar IndexOf gives -1, the cut
    /// starts at 0 and the whole line stays.
    /// </summary>
    protected List<string> Errors =>
        [.. _pair.Log.Where(line => line.Contains(" ERROR ")).Select(line => line[(line.IndexOf('|') + 1)..])];

    protected static string GetId(string name) => ItemsByName[name].Id;

    /// <summary>
    /// Reads items from words. Each word has an id, the name of the item, and further properties, such as
    /// "a:sword:locked:rune" or "s:stone:-2".
    /// </summary>
    protected static List<InventoryItemDto> ParseRecords(string text) =>
        [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ParseRecord)];

    /// <summary>
    /// The first two parts are required: the id of the record and a name from ItemsByName. A
    /// missing part or an unknown name throws. For example, "s:stone:-2" gives the record s with
    /// the template stone_1 and a count of -2, since counts are not checked here.
    /// </summary>
    protected static InventoryItemDto ParseRecord(string text)
    {
        string[] parts = text.Split(':');
        var (type, id) = ItemsByName[parts[1]];
        var record = new InventoryItemDto
        {
            Id = parts[0],
            Types = type,
            Subtypes = type,
            TemplateId = id,
            Count = 1,
            Status = ItemStatus.NORMAL,
        };
        // Numbers are tried first, and a later number replaces an earlier one. A plain "rune"
        // stands for rune_ember_1, while a longer word such as rune_x is taken as the id itself;
        // "as_wolf" becomes transmog_wolf. An unknown word throws, so a typing error stops the
        // test.
        foreach (string part in parts[2..])
            if (long.TryParse(part, out long count))
                record.Count = count;
            else if (part == "locked")
                record.Locked = true;
            else if (part is "worn" or "hidden")
                record.Status = part == "worn" ? ItemStatus.EQUIPPED : ItemStatus.HIDDEN;
            else if (part.StartsWith("rune"))
                record.Customization.Rune = new() { Id = part == "rune" ? GetId("rune") : part };
            else if (part.StartsWith("ench"))
                record.Customization.Enchantment = new()
                {
                    Id = part,
                    Characteristics = [new() { Id = "hp", Value = HealthOfEnchantments }],
                };
            else if (part.StartsWith("as_"))
                record.Customization.TransmogTemplate = "transmog_" + part[3..];
            else if (part == "dyed")
                record.Customization.Dyes = [new() { DyeTemplate = GetId("dye") }];
            else if (part == "painted")
                record.Customization.PatternId = GetId("pattern");
            else
                throw new ArgumentException(part);
        return record;
    }

    protected void SetInventory(string text, List<PlayerUnitDto> deck = null)
    {
        Storage.UpdateInventory(ParseRecords(text), deck);
        Storage.RecalculateInventoryCategories();
    }

    /// <summary>
    /// Takes a text without the id, so "sword:locked" is read as "uid:sword:locked". The cast
    /// throws if the factory makes something other than an ItemArtifact for the name.
    /// </summary>
    protected ItemArtifact CreateGear(string text) =>
        (ItemArtifact)Factory.GetItem(ParseRecord("uid:" + text), null, Rarity.None);

    /// <summary>
    /// Expects a template id and not a short name; GetId translates one into the other.
    /// </summary>
    protected ItemBase CreateItem(ItemType type, string id, long count = 1) =>
        Factory.GetItem(type.Of(id, count), null);

    /// <summary>Lists all stacks by their keys, such as "sword=2 sword_locked=1 c=1".</summary>
    protected string DescribeStacks() =>
        string.Join(
            ' ',
            Storage
                .AllItems.Where(pair => pair.Value is ItemBaseStackable)
                .Select(pair =>
                    $"{ItemsByName.Aggregate(pair.Key, (key, name) => key.Replace(name.Value.Id, name.Key))}={pair.Value.ItemCount}"
                )
                .Order(StringComparer.Ordinal)
        );
}
