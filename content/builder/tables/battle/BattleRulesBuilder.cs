/*
 * Turns the battle tables into the server's battle settings: numeric rules, fighting styles,
 * attacks, perk effects, auras and arena maps. Build fills game.Server.Battle from top to bottom,
 * and the order matters, because the checks for missing rows and CheckProjectiles read
 * dictionaries that earlier loops have filled. Mistakes in the tables are reported on the row that
 * contains them. CreateEffect reads the columns that perks, spells and modifications have in
 * common, and its callers decide how long the effect lasts.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Battle.WorldSpace;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>Builds the arenas with their maps, the fighting styles, and the effects of perks.</summary>
static class BattleRulesBuilder
{
    /// <summary>
    /// Columns of fields.txt, one for each map of an arena. Their order here is the order of the
    /// arena's Maps.
    /// </summary>
    static readonly string[] Fields = ["first", "second", "third"];

    public static void Build(SourceTables tables, GameTables game)
    {
        var battle = game.Server.Battle;
        battle.Advantage = GetRule("advantage");
        battle.Critical = GetRule("critical");
        battle.HalvingArmour = GetRule("halving armour");
        battle.EnergyPerSecond = GetRule("energy per second");
        battle.EnergyPerBlow = GetRule("energy per blow");
        battle.Breather = GetRule("breather");
        battle.BossSize = GetRule("boss size");
        battle.RoundSeconds = (int)GetRule("round seconds");
        battle.HealingTires = (int)GetRule("healing tires");
        battle.HealingEnds = (int)GetRule("healing ends");
        battle.PlacingSeconds = (int)GetRule("placing seconds");

        // Styles come first, since the check of roles just below and CheckProjectiles look them up
        // by role id.
        foreach (var row in tables["styles"])
            battle.Styles[row.Id] = CreateStyle(row, tables, game);
        foreach (var row in tables["roles"].Where(role => !battle.Styles.ContainsKey(role.Id)))
            row.ReportError($"\"{row.Id}\" is not in styles.txt.");

        // The id of an attack row is either the name of an ArtifactType or the id of a monster.
        // CheckProjectiles later finds a monster's own attack under the same key.
        foreach (var row in tables["attacks"])
            if (Enum.TryParse<ArtifactType>(row.Id, out _) || tables["monsters"].Exists(x => x.Id == row.Id))
                battle.Attacks[row.Id] = row.GetReference("attack", "ability-looks");
            else
                row.ReportError($"\"{row.Id}\" is neither a monster nor a type of weapon.");

        // A dictionary key can't be null, so effects whose perk is not found are gathered under an
        // empty id.
        foreach (var rows in tables["perk-effects"].GroupBy(row => row.GetReference("perk", "perks") ?? ""))
            battle.Perks[rows.Key] = [.. rows.Select(CreatePerkEffect)];
        foreach (var row in tables["perks"].Where(perk => !battle.Perks.ContainsKey(perk.Id)))
            row.ReportError($"\"{row.Id}\" is not in perk-effects.txt.");
        // This has to wait until Styles, Attacks and Perks are filled, as it reads all three.
        CheckProjectiles(tables, battle);

        foreach (var row in tables["auras"])
            battle.Auras.Add(
                new()
                {
                    Id = row.GetReference("aura", "aura-looks"),
                    Kind = row.GetEnum<EffectKind>("deed"),
                    Tag = row.GetText("tag"),
                    Tick = row.GetReference("tick", "ability-looks"),
                }
            );

        // Only the first character of the id is the sign. Two rows that start with the same
        // character would make ToDictionary throw.
        var signs = tables["field-signs"]
            .ToDictionary(
                row => row.Id[0],
                row => (row.GetEnum<CellType>("cell"), row.RequireContent(row.GetText("prop"), "models", extension: ""))
            );
        foreach (var row in tables["arenas"])
        {
            // The lines keep their order in the table, and the first becomes y = 0. A column
            // counts as a map if this first line has text in it, so an arena with only "first" and
            // "third" gets two maps.
            var lines = tables["fields"].FindAll(line => line.Group == row.Id);
            if (lines.Count != ArenaMap.Height)
                row.ReportError($"It needs {ArenaMap.Height} lines in fields.txt.");
            else
                battle.Arenas[row.Id] = new()
                {
                    Scene = row.RequireContent(row.GetText("scene"), "scenes/arenas"),
                    Maps =
                    [
                        .. Fields
                            .Where(field => lines[0].GetText(field) != null)
                            .Select(field => CreateArenaMap(lines, field, signs)),
                    ],
                };
        }

        // A rule without a row becomes 0. The casts to int above cut off fractions, so 2.9 would
        // become 2.
        float GetRule(string name) => tables["battle-rules"].Find(row => row.Id == name)?.GetFloat("value") ?? 0;
    }

    static FightingStyle CreateStyle(SourceRow row, SourceTables tables, GameTables game)
    {
        // The roles form a triangle, in which each corner beats the next one.
        string beatenCorner = row.GetText("beats");
        // The corner may be in any row of the table, so this searches the source rows and not
        // battle.Styles, which is still being filled.
        if (!tables["styles"].Exists(other => other.GetText("corner") == beatenCorner))
            row.ReportError($"There is no corner \"{beatenCorner}\".");

        // Reach is 1 if the table gives none, and CheckProjectiles treats only a reach above 1 as
        // ranged. Class stays null for a role without a config.
        return new()
        {
            Class = game.Config.GetRoleConfig(row.GetReference("role", "roles"))?.UnitClass,
            Attack = row.GetReference("attack", "ability-looks"),
            Corner = row.GetText("corner"),
            Beats = beatenCorner,
            Reach = row.GetInt("reach", 1),
            Dodge = row.GetFloat("dodge"),
            Heals = row.GetBool("heals"),
            IsMagic = row.GetBool("magic"),
        };
    }

    static PerkEffect CreatePerkEffect(SourceRow row)
    {
        // CreateEffect sets the trigger to Skill, which suits spells, so the perk's own trigger
        // has to replace it afterwards.
        var effect = CreateEffect(row, row.GetSeconds("lasts"));
        effect.When = row.GetEnum<EffectTrigger>("when");
        // Raises 0 and negative numbers to 1, while 5 stays 5.
        effect.Every = Math.Max(1, row.GetInt("every"));
        return effect;
    }

    /// <summary>
    /// The duration is a parameter because modifications pass 0 instead of reading "lasts". The
    /// column "aura" has two meanings: for Damage it names a row of ability-looks, and for other
    /// deeds a row of auras.
    /// </summary>
    public static PerkEffect CreateEffect(SourceRow row, int seconds) =>
        new()
        {
            When = EffectTrigger.Skill,
            Does = row.GetEnum<EffectKind>("does"),
            Whom = row.GetEnum<EffectTarget>("whom"),
            Amount = row.GetFloat("amount", 1),
            Seconds = seconds,
            Aura = row.GetReference(
                "aura",
                row.GetEnum<EffectKind>("does") == EffectKind.Damage ? "ability-looks" : "auras"
            ),
        };

    /// <summary>Reports ranged attacks without a projectile, because the client would not show them.</summary>
    static void CheckProjectiles(SourceTables tables, BattleTables battle)
    {
        // Only counts a hero's own role. A weapon can give him another one, but then his skill is shown as a normal shot.
        var heroes = tables["heroes"].Where(hero => GetStyle(hero)?.Reach > 1);
        // Monsters count as ranged by their own attack range at level 1, not by the reach of their
        // role's style as heroes do.
        var monsters = tables["monsters"]
            .Where(monster =>
                monster.GetCharacteristics("at level 1").Exists(x => x is { Id: "btl_attack_range", Value: > 1 })
            );
        var looksWithoutProjectile = tables["ability-looks"]
            .Where(look => look.GetText("projectile") == null)
            .Select(look => look.Id)
            .ToHashSet();
        foreach (var shooter in heroes.Concat(monsters))
        {
            // Some monsters have their own attack. All others have that of their role.
            string attack = battle.Attacks.GetValueOrDefault(shooter.Id, GetStyle(shooter)?.Attack);
            // A perk that works on SkillHit is looked up in ability-looks under its own id. The
            // attack is null for a fighter without a style or an attack of its own, and then
            // matches nothing.
            string[] shots = [attack, .. shooter.GetWords("perks").Where(IsAppliedByAttack)];
            foreach (string shot in shots.Where(looksWithoutProjectile.Contains))
                shooter.ReportError($"Its ranged attack \"{shot}\" has no projectile in ability-looks.txt.");
        }

        // Returns null for an unknown role, so callers need "?.". The default "" keeps a missing
        // role from being a null key, which would throw.
        FightingStyle GetStyle(SourceRow fighter) => battle.Styles.GetValueOrDefault(fighter.GetText("role", ""));

        bool IsAppliedByAttack(string perk) =>
            battle.Perks.GetValueOrDefault(perk, []).Exists(effect => effect.When == EffectTrigger.SkillHit);
    }

    /// <summary>
    /// Reads one column of the arena's lines as a map. Each line is a row of cells, and each
    /// character is a cell.
    /// </summary>
    static ArenaMap CreateArenaMap(
        List<SourceRow> lines,
        string field,
        Dictionary<char, (CellType Cell, string Prop)> symbols
    )
    {
        // The first index is x and the second y, so each column needs an array of its own.
        int[][] cells = [.. Enumerable.Range(0, ArenaMap.Width).Select(_ => new int[ArenaMap.Height])];
        var props = new List<string>();
        foreach (var (y, line) in lines.Index())
        {
            string text = line.GetText(field, "");
            // A line with a wrong length or an unknown sign is skipped as a whole. Its cells keep
            // the value 0 and it adds no props.
            if (text.Length != ArenaMap.Width || !text.All(symbols.ContainsKey))
            {
                line.ReportError($"\"{text}\" should be {ArenaMap.Width} signs from field-signs.txt.");
                continue;
            }

            foreach (var (x, sign) in text.Index())
            {
                var (cell, prop) = symbols[sign];
                cells[x][y] = (int)cell;
                if (prop == null)
                    continue;

                // Holes fill their cell and join their neighbours. All other props are rotated, so that they do not
                // look the same.
                int rotation = cell == CellType.BlockedButHole ? 0 : (x * 71 + y * 137) % 360;
                // For a prop "rock" at x = 3 and y = 2 that is not in a hole, 213 + 274 = 487
                // leaves 127, which gives "prop:rock;x:3;y:2;r:127".
                props.Add($"prop:{prop};x:{x};y:{y};r:{rotation}");
            }
        }

        return new() { Cells = cells, Props = string.Join('@', props) };
    }
}
