/*
 * Turns the tables for roles, perks, growth, factions, heroes and monsters into server templates,
 * config entries and rows for the client. Build is the entry point and works through the tables
 * one after another, with all results going into the GameTables it is given. Growth has to be
 * added before heroes, because AddHero loops over the hero rarities that AddGrowth has put on the
 * server. Heroes and monsters share the template made by Fighter, but only heroes also get tokens,
 * rarity entries and a character row. Wrong cells are reported on the row that holds them.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Builds roles, perks, heroes and monsters.</summary>
static class Heroes
{
    /// <summary>
    /// AddRoles uses this path both to read the scene and to name it in the error message, where it
    /// is relative to the content folder.
    /// </summary>
    const string Studio = "scenes/Scene_PhotoStudio.xml";

    public static void Build(TableFolder tables, GameTables game)
    {
        AddRoles(tables, game);
        AddPerks(tables, game);
        // Keep this ahead of the heroes loop. With no hero rarities loaded yet, AddHero would run
        // without an error but add no UnitsRarity entries.
        AddGrowth(tables, game);
        AddFactions(tables, game);
        foreach (var row in tables["heroes"])
            AddHero(row, game);
        foreach (var row in tables["monsters"])
        {
            // A monster needs no token, rarity entry or character row. The results of the two
            // calls that follow are dropped, whereas AddHero reads skin and sex from the look.
            game.Server.Monsters.Add(Fighter(row));
            game.Figures.LookOf(row);
            row.Key(row.Id + ".name");
        }
    }

    static void AddRoles(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["roles"])
        {
            string photo = row.Text("photo");
            // The quotes are part of the searched text, so a photo called "tank" does not match
            // RoleId="tank2". The comparison is case-sensitive and needs the attribute written
            // exactly this way, without spaces around the equals sign.
            if (!tables.Surroundings.Read(Studio).Contains($"RoleId=\"{photo}\""))
                row.Complain($"There is no RoleId \"{photo}\" in content/{Studio}.");
            game.Config.UnitRolesSubroles.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    UnitClass = row.Text("class"),
                    VisualIcon = row.Icon,
                    ItemIconActive = row.Icon,
                    ItemIconInactive = row.Icon,
                    VisualPhoto = photo,
                }
            );
            // The two template ids differ here: the class goes into UnitRoleTemplateId and the
            // row's own id into WeaponRoleTemplateId. Several roles of one class therefore share
            // the first and are told apart by the second.
            game.Show(
                "UnitRolesConfig",
                "UnitRoles",
                new
                {
                    UnitRoleTemplateId = row.Text("class"),
                    WeaponRoleTemplateId = row.Id,
                    UnitRoleLocalizationKey = row.NameKey,
                    UnitClassIcon = row.Icon,
                    UnitClassTextColor = row.Text("colour"),
                }
            );
        }
        // This is one single object and not a list row, so it is set once, after the loop over the
        // roles.
        game.Set("UnitRolesConfig", "NoRoleConfig", new { UnitRoleTemplateId = "", WeaponRoleTemplateId = "" });
    }

    static void AddPerks(TableFolder tables, GameTables game)
    {
        // The ids added here are the ones that the "perks" column of heroes and monsters refers
        // to, so renaming a perk means changing those tables too.
        foreach (var row in tables["perks"])
            game.Config.UnitPerks.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    Icon = row.Icon,
                    IconBattleCard = row.Icon,
                    Passive = row.Yes("passive"),
                    Energy = row.Number("energy"),
                    Cooldown = row.Seconds("rest"),
                    CooldownMulti = 1,
                }
            );
    }

    /// <summary>Adds the effects of rarities, levels and stars on heroes.</summary>
    static void AddGrowth(TableFolder tables, GameTables game)
    {
        // The rarities table also has rows without a hero strength. They are skipped, and such a
        // rarity then gets no UnitsRarity entry for any hero. The row id must be a name in the
        // Rarity enum, in upper or lower case, since Enum.Parse throws on an unknown one.
        foreach (var row in tables["rarities"].Where(x => x.Text("hero strength") != null))
            game.Server.HeroRarities.Add(
                new()
                {
                    Rarity = Enum.Parse<Rarity>(row.Id, true),
                    Strength = row.Decimal("hero strength"),
                    TokenCount = row.Number("hero tokens"),
                    Price = row.Amounts("hero price").FirstOrDefault(),
                }
            );
        // A level has one price: if the cell lists several amounts, FirstOrDefault keeps the first
        // and drops the others. Stars, below, keep the whole list.
        foreach (var row in tables["hero-levels"])
            game.Server.HeroLevels.Add(
                new()
                {
                    Level = row.Number("level"),
                    ExpNeed = row.Number("experience"),
                    Price = row.Amounts("price").FirstOrDefault(),
                }
            );
        // A star that opens no artifact slot can leave "opens" empty and gets
        // ArtifactSlot.Unknown.
        foreach (var row in tables["hero-stars"])
            game.Server.HeroStars.Add(
                new()
                {
                    Star = row.Number("stars"),
                    MaxLevel = row.Number("up to level"),
                    Strength = row.Decimal("strength"),
                    Opens = row.One("opens", ArtifactSlot.Unknown),
                    Price = row.Amounts("price"),
                }
            );
    }

    static void AddFactions(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["factions"])
        {
            game.Config.Factions.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Desc = row.TextKey,
                    DescShort = row.TextKey,
                    Icon = row.Icon,
                    IconProfile = row.Icon,
                    IconSmall = row.Icon,
                }
            );
            // The key comes from the "faction" column, not from the row id. Two rows with the same
            // faction would both be in the config list, but here the later one replaces the
            // earlier.
            game.Server.FactionGains[row.One<FactionType>("faction")] = row.Values("gives");
        }
    }

    static void AddHero(Row row, GameTables game)
    {
        // The hero joins the server list with the same template as a monster. The rest of the
        // method adds what the client needs to show the hero and its tokens.
        game.Server.Heroes.Add(Fighter(row));
        var look = game.Figures.LookOf(row);
        object body = game.Figures.PartOf(row, Slot.Armor);
        object head = game.Figures.PartOf(row, Slot.Head);
        // The client looks for a hero's tokens under the hero's own id.
        string tokenIcon = row.Drawn("icon_token_" + row.Id);
        string tokenName = row.Key(row.Id + ".token");
        game.Config.UnitTokenInfos.Add(
            new()
            {
                Id = row.Id,
                Name = tokenName,
                Description = "token.text",
                Icon = tokenIcon,
                IconSmall = tokenIcon,
                MainCategory = "tab_heroes",
                SubCategory = "tab_heroes",
                Rarity = row.One<Rarity>("rarity"),
            }
        );
        // The token is also shown as a currency, under the same id, name and icon as the entry
        // above. The description key is the same for all heroes.
        game.Show(
            "CurrenciesConfig",
            "Currencies",
            new
            {
                VisualId = row.Id,
                Name = tokenName,
                Description = row.Key("token.text"),
                Icon = tokenIcon,
                IconSmall = tokenIcon,
                IsNeedHideLevel = true,
            }
        );
        // Each hero gets one entry per hero rarity, whatever its own rarity is. With four hero
        // rarities, that makes four entries with the same ID and perks that differ in rarity and
        // token count.
        foreach (var rarity in game.Server.HeroRarities)
            game.Config.UnitsRarity.Add(
                new()
                {
                    ID = row.Id,
                    Rarity = rarity.Rarity,
                    ContractNeed = rarity.TokenCount,
                    PerksToSelect = row.Words("perks"),
                }
            );
        // Body, head and name are given twice, because the row has separate fields for women;
        // IsWoman tells the sex. A hero with "tower" 10 gets 6 as ShowOnTowerLevel and 10 as
        // UnlockOnTowerLevel. With "tower" 3 the subtraction would give -1, so Math.Max makes it
        // 0.
        game.Show(
            "Characters",
            "Characters",
            new
            {
                VisualId = row.Id,
                Name = row.NameKey,
                WomanName = row.NameKey,
                Description = row.TextKey,
                look.IsWoman,
                // The game shows him as soon as the player is three floors below.
                ShowOnTowerLevel = Math.Max(row.Number("tower") - 4, 0),
                UnlockOnTowerLevel = row.Number("tower"),
                Body = body,
                WomanBody = body,
                Head = head,
                WomanHead = head,
                SkinColors = new[] { Figures.SkinTint(look.Skin) },
            }
        );
    }

    /// <summary>
    /// The rarity falls back to Common, so a monster may leave it out. A hero may not rely on that,
    /// since AddHero reads the same column without a fallback. Parameters are the values at level
    /// 1, and Growth is what each further level brings.
    /// </summary>
    static FighterTemplate Fighter(Row row) =>
        new()
        {
            Id = row.Id,
            VisualId = row.Id,
            Role = row.Reference("role", "roles"),
            Rarity = row.One("rarity", Rarity.Common),
            Perks = row.References("perks", "perks"),
            Size = row.Decimal("size"),
            Girth = row.Number("girth"),
            TowerLevel = row.Number("tower"),
            InvitationTokens = row.Number("letters"),
            Brings = row.Amounts("brings"),
            Parameters = row.Values("at level 1"),
            Growth = row.Values("each level"),
        };
}
