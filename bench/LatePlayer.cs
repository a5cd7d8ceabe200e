namespace Korvo.Bench;

using Korvo.ContentBuilder.Tables;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A player in the late game, with 2,000 pieces of gear and 60 heroes.</summary>
static class LatePlayer
{
    public static PlayerDTO CreatePlayerRecord(GameTables game)
    {
        var random = new Random(1);
        var config = game.Config;
        var heroes = game.Server.Heroes;
        string CreateUid() => $"{random.NextInt64():x16}{random.NextInt64():x16}";
        List<CharacteristicModel> CreateCharacteristics(int count) =>
            [
                .. Enumerable
                    .Range(0, count)
                    .Select(i => new CharacteristicModel
                    {
                        Id = "characteristic_" + i,
                        Value = random.Next(1000) / 4f,
                    }),
            ];
        List<ShortItemDto> CreatePrice() => [ItemType.COIN.Of("soft", random.Next(100_000))];

        var items = Enumerable
            .Range(0, 2000)
            .Select(i => new InventoryItemDto
            {
                Id = CreateUid(),
                Types = ItemType.ITEM,
                TemplateId = config.ItemArtifacts[i % config.ItemArtifacts.Count].ID,
                Count = 1,
                Status = i < 540 ? ItemStatus.EQUIPPED : ItemStatus.NORMAL,
                Customization =
                    i % 5 > 0
                        ? new()
                        : CreateCustomization(config, config.ItemArtifacts[i % config.ItemArtifacts.Count]),
            })
            .ToList();
        items.AddRange(
            config.CurrencyTemplate.Select(currency => new InventoryItemDto
            {
                Id = CreateUid(),
                Types = ItemType.COIN,
                TemplateId = currency.Id,
                Count = random.Next(100_000),
            })
        );
        return new()
        {
            ID = 1,
            AccountId = CreateUid(),
            AccountInfo = { Name = "Ada", Level = 80 },
            Inventory = items,
            Deck =
            [
                .. Enumerable
                    .Range(0, 60)
                    .Select(i => new PlayerUnitDto
                    {
                        Id = CreateUid(),
                        TemplateId = heroes[i % heroes.Count].Id,
                        VisualId = heroes[i % heroes.Count].VisualId,
                        IsAvailable = true,
                        Level = 80,
                        Rarity = Rarity.Mythic,
                        EquippedArtifacts = [.. items.Skip(i * 9).Take(9).Select(item => item.Id)],
                        EquippedVisualItems = [],
                        CalculateParameters = CreateCharacteristics(25),
                        UpgradeLevelPrice = CreatePrice(),
                        UpgradeStarPrice = CreatePrice(),
                        UpgradeRarityPrice = CreatePrice(),
                        UnitPerks =
                        [
                            .. Enumerable
                                .Range(0, 5)
                                .Select(p => new PerkDto
                                {
                                    Id = "perk_" + p,
                                    Name = $"perk.{p}.name",
                                    Description = $"perk.{p}.description",
                                    Icon = "perk_icon_" + p,
                                }),
                        ],
                        UnitRole = new()
                        {
                            Id = "role_knight",
                            Name = "role.knight",
                            UnitClass = "tank",
                        },
                    }),
            ],
            CityHouses =
            [
                .. config
                    .HouseUpgrades.Where(level => level.Level == 5)
                    .Select(level => new PlayerCityHouseDTO { ID = level.Id, Level = 5 }),
            ],
            Workers =
            [
                .. Enumerable
                    .Range(0, 30)
                    .Select(i => new AccountWorkerModel
                    {
                        Id = CreateUid(),
                        TemplateId = config.WorkerTemplate[i % config.WorkerTemplate.Count].Id,
                        Equip = [],
                        CalculateParameters = CreateCharacteristics(4),
                    }),
            ],
            Techs =
            [
                .. config.TechnologyScheme.Select(technology => new TechnologyDto
                {
                    Id = technology.Id,
                    Level = technology.MaxLevel,
                }),
            ],
        };
    }

    /// <summary>Returns a dye, and also a rune if the item is a weapon.</summary>
    public static CustomizationData CreateCustomization(Protocol.DynamicConfig config, ItemArtifactDTO item) =>
        new()
        {
            Dyes = [new() { DyeTemplate = config.DyeTemplates[0].Id }],
            Rune = item.Slot == ArtifactSlot.MAIN_HAND ? ItemType.RUNE.Of(config.RuneTemplate[0].Id) : null,
        };
}
