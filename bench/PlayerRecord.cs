namespace Korvo.Bench;

using System.Text;
using System.Text.Json;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Reading the whole state of a player who has come far, beside merely walking over the same bytes.</summary>
static class PlayerRecord
{
    public static void Run()
    {
        var player = LatePlayer();
        var text = Json.Write(player);
        var bytes = Encoding.UTF8.GetBytes(text);
        var push = Json.Write(SimpleBytesModel.Pack(player));
        Console.WriteLine($"  {player.Inventory.Count} items, {player.Deck.Count} heroes: {bytes.Length / 1024} KB of JSON, {push.Length / 1024} KB as a push");
        Measure.SideBySide(60,
            ("walk over the bytes", () => Walk(bytes)),
            ("read the record", () => Json.Read<PlayerDTO>(text)),
            ("unpack the push and read the record", () => SimpleBytesModel.Unpack<PlayerDTO>(push)),
            ("write the record", () => Json.Write(player)));
    }

    static void Walk(byte[] bytes)
    {
        var reader = new Utf8JsonReader(bytes);
        while (reader.Read()) { }
    }

    static PlayerDTO LatePlayer()
    {
        var random = new Random(1);
        string Uid() => $"{random.NextInt64():x16}{random.NextInt64():x16}";
        List<CharacteristicModel> Characteristics(int count) =>
            [.. Enumerable.Range(0, count).Select(i => new CharacteristicModel { Id = "characteristic_" + i, Value = random.Next(1000) / 4f })];
        List<ShortItemDto> Price() => [new() { Type = ItemType.COIN, Id = "soft", Value = random.Next(100_000) }];

        var items = Enumerable.Range(0, 2000).Select(i => new InventoryItemDto
        {
            Id = Uid(), Types = ItemType.ITEM, TemplateId = $"sword_knight_{i % 60:00}_{i % 8}", Count = 1, Status = ItemStatus.NORMAL,
            Customization = i % 5 > 0 ? new() : new()
            {
                Skins = [new() { SkinTemplate = "skin_winter", SkinUid = Uid() }], Dyes = [new() { DyeTemplate = "dye_blue" }],
                Rune = new() { Type = ItemType.RUNE, Id = "rune_fire_3", Value = 1 },
            },
        }).ToList();
        return new()
        {
            ID = 1, AccountId = Uid(), AccountInfo = { Name = "Ada", Level = 80 }, Inventory = items,
            Deck = [.. Enumerable.Range(0, 60).Select(i => new PlayerUnitDto
            {
                Id = Uid(), TemplateId = "hero_" + i, VisualId = "hero_visual_" + i, Level = 80, Rarity = Rarity.Mythic,
                EquippedArtifacts = [.. items.Skip(i * 9).Take(9).Select(item => item.Id)], EquippedVisualItems = [],
                CalculateParameters = Characteristics(25), UpgradeLevelPrice = Price(), UpgradeStarPrice = Price(), UpgradeRarityPrice = Price(),
                UnitPerks = [.. Enumerable.Range(0, 5).Select(p => new PerkDto { Id = "perk_" + p, Name = $"perk.{p}.name", Description = $"perk.{p}.description", Icon = "perk_icon_" + p })],
                UnitRole = new() { Id = "role_knight", Name = "role.knight", UnitClass = "tank" },
            })],
            CityHouses = [.. Enumerable.Range(0, 11).Select(i => new PlayerCityHouseDTO { ID = "house_" + i, Level = 20 })],
            Workers = [.. Enumerable.Range(0, 30).Select(i => new AccountWorkerModel { Id = Uid(), TemplateId = "worker_" + i, Equip = [], CalculateParameters = Characteristics(4) })],
            Techs = [.. Enumerable.Range(0, 200).Select(i => new TechnologyDto { Id = "tech_" + i, Level = 5 })],
        };
    }
}
