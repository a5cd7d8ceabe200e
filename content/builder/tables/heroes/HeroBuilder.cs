/*
 * Turns the source tables for roles, perks, progression, factions, heroes and monsters into
 * entries for the shared config, the client and the server. Build runs one step per subject and
 * leaves the fighters for last, because AddHero reads the hero rarities that AddProgression stores
 * on the server. Heroes and monsters share CreateFighter for their battle values, but only heroes
 * also get tokens, rarity entries and a row for the client's Characters. Looks and body parts come
 * from game.Appearance, which must be set beforehand.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Builds roles, perks, heroes and monsters.</summary>
static class HeroBuilder
{
    /// <summary>
    /// Relative to the content folder. AddRoles searches this scene to check that each role's photo
    /// exists.
    /// </summary>
    const string Studio = "scenes/Scene_PhotoStudio.xml";

    public static void Build(SourceTables tables, GameTables game)
    {
        AddRoles(tables, game);
        AddPerks(tables, game);
        // Must come before the heroes: AddHero loops over HeroRarities, and with an empty list it
        // would add no UnitsRarity entries, without any error.
        AddProgression(tables, game);
        AddFactions(tables, game);
        foreach (var row in tables["heroes"])
            AddHero(row, game);
        foreach (var row in tables["monsters"])
        {
            game.Server.Monsters.Add(CreateFighter(row));
            // These only report an error if the look or the name is missing.
            game.Appearance.GetLook(row);
            row.RequireText(row.Id + ".name");
        }
    }

    static void AddRoles(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["roles"])
        {
            string photo = row.GetText("photo");
            // A plain text search that includes both quotes, so "mage" is not satisfied by a
            // RoleId of "mage2". The scene must write the attribute exactly like this, without
            // spaces around the equals sign.
            if (!tables.Content.ReadFile(Studio).Contains($"RoleId=\"{photo}\""))
                row.ReportError($"There is no RoleId \"{photo}\" in content/{Studio}.");
            game.Config.UnitRolesSubroles.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    UnitClass = row.GetText("class"),
                    VisualIcon = row.Icon,
                    ItemIconActive = row.Icon,
                    ItemIconInactive = row.Icon,
                    VisualPhoto = photo,
                }
            );
            // Here the class is the unit's role and the row's id is the weapon's role, so several
            // rows may share a class and still stay distinct.
            game.AddClientRow(
                "UnitRolesConfig",
                "UnitRoles",
                new
                {
                    UnitRoleTemplateId = row.GetText("class"),
                    WeaponRoleTemplateId = row.Id,
                    UnitRoleLocalizationKey = row.NameKey,
                    UnitClassIcon = row.Icon,
                    UnitClassTextColor = row.GetText("colour"),
                }
            );
        }
        // A single value and not a row, so it is set once after the loop.
        game.SetClientValue(
            "UnitRolesConfig",
            "NoRoleConfig",
            new { UnitRoleTemplateId = "", WeaponRoleTemplateId = "" }
        );
    }

    /// <summary>
    /// One icon serves both the list and the battle card. CooldownMulti is the same for all perks,
    /// so only the "rest" column sets their cooldowns apart.
    /// </summary>
    static void AddPerks(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["perks"])
            game.Config.UnitPerks.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    Icon = row.Icon,
                    IconBattleCard = row.Icon,
                    Passive = row.GetBool("passive"),
                    Energy = row.GetInt("energy"),
                    Cooldown = row.GetSeconds("rest"),
                    CooldownMulti = 1,
                }
            );
    }

    /// <summary>Adds the effects of rarities, levels and stars on heroes.</summary>
    static void AddProgression(SourceTables tables, GameTables game)
    {
        // The "rarities" table also holds rows without a hero strength, which are skipped here.
        // The row's id is the name of the rarity in any case, so "rare" and "Rare" are equal, and
        // an id that matches no Rarity throws instead of being reported on the row.
        foreach (var row in tables["rarities"].Where(x => x.GetText("hero strength") != null))
            game.Server.HeroRarities.Add(
                new()
                {
                    Rarity = Enum.Parse<Rarity>(row.Id, ignoreCase: true),
                    Strength = row.GetFloat("hero strength"),
                    TokenCount = row.GetInt("hero tokens"),
                    Price = row.GetItems("hero price").FirstOrDefault(),
                }
            );
        // A level has room for one price only, so just the first item of the column counts. An
        // empty column gives the default value.
        foreach (var row in tables["hero-levels"])
            game.Server.HeroLevels.Add(
                new()
                {
                    Level = row.GetInt("level"),
                    ExpNeed = row.GetInt("experience"),
                    Price = row.GetItems("price").FirstOrDefault(),
                }
            );
        // Unlike levels and rarities, stars keep the whole list of prices. A star that opens no
        // slot is stored with ArtifactSlot.Unknown.
        foreach (var row in tables["hero-stars"])
            game.Server.HeroStars.Add(
                new()
                {
                    Star = row.GetInt("stars"),
                    MaxLevel = row.GetInt("up to level"),
                    Strength = row.GetFloat("strength"),
                    Opens = row.GetEnum("opens", ArtifactSlot.Unknown),
                    Price = row.GetItems("price"),
                }
            );
    }

    static void AddFactions(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["factions"])
        {
            game.Config.Factions.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Desc = row.DescriptionKey,
                    DescShort = row.DescriptionKey,
                    Icon = row.Icon,
                    IconProfile = row.Icon,
                    IconSmall = row.Icon,
                }
            );
            // The gains are keyed by the enum value in the "faction" column and not by the row's
            // id, so both columns must point to the same faction.
            game.Server.FactionGains[row.GetEnum<FactionType>("faction")] = row.GetCharacteristics("gives");
        }
    }

    static void AddHero(SourceRow row, GameTables game)
    {
        game.Server.Heroes.Add(CreateFighter(row));
        // If the look is missing, this reports it and returns a substitute, so the rest of the
        // method can use the result without a null check.
        var look = game.Appearance.GetLook(row);
        // FindPart returns null if the look has no part in the slot. Body and head are each used
        // for both the man's and the woman's fields below, since a hero has only one look.
        object body = game.Appearance.FindPart(row, Slot.Armor);
        object head = game.Appearance.FindPart(row, Slot.Head);
        // The client looks for a hero's tokens under the hero's own id.
        string tokenIcon = row.RequirePicture("icon_token_" + row.Id);
        string tokenName = row.RequireText(row.Id + ".token");
        // The token shares its id with the hero, here and in the client's currency row below, so
        // the two entries must keep using row.Id. All heroes share the description "token.text",
        // while name and icon are their own.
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
                Rarity = row.GetEnum<Rarity>("rarity"),
            }
        );
        game.AddClientRow(
            "CurrenciesConfig",
            "Currencies",
            new
            {
                VisualId = row.Id,
                Name = tokenName,
                Description = row.RequireText("token.text"),
                Icon = tokenIcon,
                IconSmall = tokenIcon,
                IsNeedHideLevel = true,
            }
        );
        // Adds one entry per rarity for this hero, so 10 heroes and 5 rarities give 50 entries.
        // The tokens needed differ by rarity, but the perks to select are the same in all of them.
        foreach (var rarity in game.Server.HeroRarities)
            game.Config.UnitsRarity.Add(
                new()
                {
                    ID = row.Id,
                    Rarity = rarity.Rarity,
                    ContractNeed = rarity.TokenCount,
                    PerksToSelect = row.GetWords("perks"),
                }
            );
        // ShowOnTowerLevel is kept from going below zero: a hero of tower level 10 gets 6 and
        // unlocks at 10, while one of level 3 would get -1 and gets 0. The skin is sent as a
        // change of hue, saturation and brightness, which CreateSkinTint computes from the look's
        // skin colour.
        game.AddClientRow(
            "Characters",
            "Characters",
            new
            {
                VisualId = row.Id,
                Name = row.NameKey,
                WomanName = row.NameKey,
                Description = row.DescriptionKey,
                look.IsWoman,
                // The game shows him as soon as the player is three floors below.
                ShowOnTowerLevel = Math.Max(row.GetInt("tower") - 4, 0),
                UnlockOnTowerLevel = row.GetInt("tower"),
                Body = body,
                WomanBody = body,
                Head = head,
                WomanHead = head,
                SkinColors = new[] { AppearanceBuilder.CreateSkinTint(look.Skin) },
            }
        );
    }

    /// <summary>
    /// Reads the values that heroes and monsters have in common, so both tables use the same column
    /// names, and a new column here affects both. Id and VisualId are equal because looks are found
    /// by the row's id. A row without a rarity counts as Common.
    /// </summary>
    static FighterTemplate CreateFighter(SourceRow row) =>
        new()
        {
            Id = row.Id,
            VisualId = row.Id,
            Role = row.GetReference("role", "roles"),
            Rarity = row.GetEnum("rarity", Rarity.Common),
            Perks = row.GetReferences("perks", "perks"),
            Size = row.GetFloat("size"),
            Girth = row.GetInt("girth"),
            TowerLevel = row.GetInt("tower"),
            InvitationTokens = row.GetInt("letters"),
            Brings = row.GetItems("brings"),
            Parameters = row.GetCharacteristics("at level 1"),
            Growth = row.GetCharacteristics("each level"),
        };
}
