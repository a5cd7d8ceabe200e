/*
 * Fills the battle tables of the server from the tables of rules, styles, attacks, perks, auras
 * and arenas. Build works from top to bottom, and the order counts: Style reads the roles from
 * game.Config, and CheckShots needs the finished styles, attacks and perks. Mistakes in rows are
 * collected as complaints while the rest is still built. Map turns the lines of one field into
 * cells and props, and Effect makes the effects of perks and can be called from elsewhere.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Battle.WorldSpace;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>Builds the arenas with their maps, the fighting styles, and the effects of perks.</summary>
static class BattleRules
{
    /// <summary>
    /// Columns of fields.txt, each with one map of an arena.
    /// </summary>
    static readonly string[] Fields = ["first", "second", "third"];

    public static void Build(TableFolder tables, GameTables game)
    {
        var battle = game.Server.Battle;
        battle.Advantage = Rule("advantage");
        battle.Critical = Rule("critical");
        battle.HalvingArmour = Rule("halving armour");
        battle.EnergyPerSecond = Rule("energy per second");
        battle.EnergyPerBlow = Rule("energy per blow");
        battle.Breather = Rule("breather");
        battle.BossSize = Rule("boss size");
        // The casts cut off fractions, so 90.5 becomes 90.
        battle.RoundSeconds = (int)Rule("round seconds");
        battle.HealingTires = (int)Rule("healing tires");
        battle.HealingEnds = (int)Rule("healing ends");
        battle.PlacingSeconds = (int)Rule("placing seconds");

        foreach (var row in tables["styles"])
            battle.Styles[row.Id] = Style(row, tables, game);
        // A style belongs to the role with the same id.
        foreach (var row in tables["roles"].Where(role => !battle.Styles.ContainsKey(role.Id)))
            row.Complain("styles.txt does not say how it fights.");

        // An id here is a member of ArtifactType, in the same case, or the id of a monster.
        foreach (var row in tables["attacks"])
            if (Enum.TryParse<ArtifactType>(row.Id, out _) || tables["monsters"].Exists(x => x.Id == row.Id))
                battle.Attacks[row.Id] = row.Reference("attack", "ability-looks");
            else
                row.Complain($"\"{row.Id}\" is neither a monster nor a type of weapon.");

        // Rows without a valid perk go under "", because a dictionary takes no null key. Several
        // rows of one perk become its list of effects, in the order of the table.
        foreach (var rows in tables["perk-effects"].GroupBy(row => row.Reference("perk", "perks") ?? ""))
            battle.Perks[rows.Key] = [.. rows.Select(PerkEffect)];
        foreach (var row in tables["perks"].Where(perk => !battle.Perks.ContainsKey(perk.Id)))
            row.Complain("perk-effects.txt does not say what it does.");
        // Must stay below the loops that fill Styles, Attacks and Perks, since it looks up
        // shooters in them.
        CheckShots(tables, battle);

        foreach (var row in tables["auras"])
            battle.Auras.Add(
                new()
                {
                    Id = row.Reference("aura", "aura-looks"),
                    Deed = row.One<Deed>("deed"),
                    Tag = row.Text("tag"),
                    Tick = row.Reference("tick", "ability-looks"),
                }
            );

        // The first character of the id is the sign. Two ids that begin alike, such as "ab" and
        // "ac", make ToDictionary throw.
        var signs = tables["field-signs"]
            .ToDictionary(
                row => row.Id[0],
                row => (row.One<CellType>("cell"), row.Made(row.Text("prop"), "models", ""))
            );
        foreach (var row in tables["arenas"])
        {
            // The lines of an arena are those under its group heading. Their number must be exact,
            // because Map uses the position of a line as y in arrays of that height. Whether a
            // field exists is decided by its cell in the first line.
            var lines = tables["fields"].FindAll(line => line.Group == row.Id);
            if (lines.Count != ArenaMap.Height)
                row.Complain($"fields.txt must have {ArenaMap.Height} lines for it.");
            else
                battle.Arenas[row.Id] = new()
                {
                    Scene = row.Made(row.Text("scene"), "scenes/arenas"),
                    Maps =
                    [
                        .. Fields
                            .Where(field => lines[0].Text(field) != null)
                            .Select(field => Map(lines, field, signs)),
                    ],
                };
        }

        // A rule without a row counts as 0 and is not reported.
        float Rule(string name) => tables["battle-rules"].Find(row => row.Id == name)?.Decimal("value") ?? 0;
    }

    static FightingStyle Style(Row row, TableFolder tables, GameTables game)
    {
        // Compares with the corners of all styles, including this one.
        if (!tables["styles"].Exists(other => other.Text("corner") == row.Text("beats")))
            row.Complain($"No corner is called \"{row.Text("beats")}\".");
        return new()
        {
            Class = game.Config.GetRoleConfig(row.Reference("role", "roles"))?.UnitClass,
            Attack = row.Reference("attack", "ability-looks"),
            Corner = row.Text("corner"),
            Beats = row.Text("beats"),
            Reach = row.Number("reach", 1),
            Dodge = row.Decimal("dodge"),
            Heals = row.Yes("heals"),
            IsMagic = row.Yes("magic"),
        };
    }

    /// <summary>
    /// Effect sets When to Skill, which is replaced here by the occasion in the row. Every is at
    /// least 1: 0 becomes 1, and 3 stays 3.
    /// </summary>
    static PerkEffect PerkEffect(Row row)
    {
        var effect = Effect(row, row.Seconds("lasts"));
        effect.When = row.One<Occasion>("when");
        effect.Every = Math.Max(1, row.Number("every"));
        return effect;
    }

    /// <summary>
    /// The caller gives the duration, as it does not come from a fixed column. The column "aura"
    /// refers to ability-looks if the deed is Damage, and otherwise to auras.
    /// </summary>
    public static PerkEffect Effect(Row row, int seconds) =>
        new()
        {
            When = Occasion.Skill,
            Does = row.One<Deed>("does"),
            Whom = row.One<Whom>("whom"),
            Amount = row.Decimal("amount", 1),
            Seconds = seconds,
            Aura = row.Reference("aura", row.One<Deed>("does") == Deed.Damage ? "ability-looks" : "auras"),
        };

    /// <summary>Reports ranged attacks without a projectile, because the client would not show them.</summary>
    static void CheckShots(TableFolder tables, BattleTables battle)
    {
        // Range from a weapon does not count, because heroes do not use it for their skills.
        var heroes = tables["heroes"].Where(hero => StyleOf(hero)?.Reach > 1);
        // Monsters count as ranged by their own values at level 1, and heroes by the reach of
        // their style. A range of exactly 1 is not ranged.
        var monsters = tables["monsters"]
            .Where(monster => monster.Values("at level 1").Exists(x => x is { Id: "btl_attack_range", Value: > 1 }));
        var unseen = tables["ability-looks"]
            .Where(look => look.Text("projectile") == null)
            .Select(look => look.Id)
            .ToHashSet();
        foreach (var shooter in heroes.Concat(monsters))
        {
            // An attack listed under the shooter's own id goes before that of its style.
            string attack = battle.Attacks.GetValueOrDefault(shooter.Id, StyleOf(shooter)?.Attack);
            // Checks the attack and those perks that have an effect on SkillHit. With the attack
            // "arrow" and the perks "burn" and "shield", of which just "burn" has such an effect,
            // "arrow" and "burn" need a projectile.
            foreach (string shot in shooter.Words("perks").Where(ComesWithABlow).Prepend(attack).Where(unseen.Contains))
                shooter.Complain($"It shoots with \"{shot}\", for which ability-looks.txt has no projectile.");
        }

        // Gives null for a fighter without a role or style, so the callers use "?.".
        FightingStyle StyleOf(Row fighter) => battle.Styles.GetValueOrDefault(fighter.Text("role", ""));

        bool ComesWithABlow(string perk) =>
            battle.Perks.GetValueOrDefault(perk, []).Exists(effect => effect.When == Occasion.SkillHit);
    }

    static ArenaMap Map(List<Row> lines, string field, Dictionary<char, (CellType Cell, string Prop)> signs)
    {
        // The first index is x and the second y, so there is one array per column of the map.
        int[][] cells = [.. Enumerable.Range(0, ArenaMap.Width).Select(_ => new int[ArenaMap.Height])];
        var props = new List<string>();
        foreach (var (y, line) in lines.Index())
        {
            // A line with a wrong length or an unknown sign is reported and leaves its cells at 0.
            string text = line.Text(field, "");
            if (text.Length != ArenaMap.Width || !text.All(signs.ContainsKey))
                line.Complain($"\"{text}\" should be {ArenaMap.Width} signs of field-signs.txt.");
            else
                foreach (var (x, (cell, prop)) in text.Select(sign => signs[sign]).Index())
                {
                    // The angle depends on the position alone, so each build gives the same
                    // result. At x 2 and y 3 it is (142 + 411) % 360 = 193.
                    cells[x][y] = (int)cell;
                    // Holes fill their cell and join their neighbours. All other props are rotated, so that they do not
                    // look the same.
                    if (prop != null)
                        props.Add(
                            $"prop:{prop};x:{x};y:{y};r:{(cell == CellType.BlockedButHole ? 0 : (x * 71 + y * 137) % 360)}"
                        );
                }
        }
        return new() { Cells = cells, Props = string.Join('@', props) };
    }
}
