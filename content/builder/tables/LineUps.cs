namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Who waits in a mission, and how strong that makes it.</summary>
static class LineUps
{
    const int MostRounds = 3, MostEnemies = 12;

    /// <param name="row">Of missions.txt or grinds.txt; the steps of an expedition make several missions of one row.</param>
    public static void Fill(MissionDTO mission, Row row, string campaign, GameTables game)
    {
        var rounds = game.Server.Enemies[mission.Id] =
            [.. row.Text("enemies", "").Split('/').Select((round, index) => Enemies(row, round, LevelOf(row, index), game))];
        if (game.Server.Battle.Arenas.TryGetValue(campaign, out var arena)) mission.SceneIds = [arena.Scene];
        else row.Complain($"\"{campaign}\" has no arena in arenas.txt.");
        if (rounds.Count > MostRounds || rounds.Exists(round => round.Count is 0 or > MostEnemies))
            row.Complain($"There can be up to {MostRounds} rounds of 1 to {MostEnemies} enemies.");
        // A mission is as hard as its hardest round.
        int power = rounds.Max(round => round.Sum(enemy => Power(enemy, game)));
        (mission.NumberOfRounds, mission.Power) = (rounds.Count, power);
        (mission.MinRatingForAutoBattle, mission.BlueRatingForAutoBattle) = (power, power * 2);
    }

    /// <summary>Follows the missions: notes for each of the story what the player should bring, and when he is warned.</summary>
    public static void Expect(TableFolder tables, GameTables game)
    {
        var changes = tables["expectations"].ToLookup(row => row.Reference("from", "missions"));
        Row expected = null;
        foreach (var mission in tables["missions"].Where(row => row.Text("after") == null))
        {
            if ((expected = changes[mission.Id].LastOrDefault(expected)) == null) continue;
            game.Config.GetMission(mission.Id)?.MinTutorialPower = expected.Number("warns below");
            game.Server.Battle.Expectations[mission.Id] = new()
            {
                Heroes = expected.Number("heroes"), Level = expected.Number("level"),
                GearLevel = expected.Number("gear"), GearRarity = expected.One<Rarity>("rarity"),
            };
        }
    }

    /// <summary>"8/9": the last level holds for all further rounds.</summary>
    static int LevelOf(Row row, int round)
    {
        string[] levels = row.Text("level", "1").Split('/');
        if (!int.TryParse(levels[Math.Min(round, levels.Length - 1)], out int level) || level < 1) row.Complain("The level should be like 8 or 8/9.");
        return level;
    }

    /// <summary>"toadstool:3 king_morel!" are three toadstools and, as the boss, the king.</summary>
    static List<MissionEnemyDto> Enemies(Row row, string round, int level, GameTables game)
    {
        var enemies = new List<MissionEnemyDto>();
        foreach (var word in round.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = word.TrimEnd('!').Split(':');
            if (!game.Server.Monsters.Exists(x => x.Id == parts[0])) row.Complain($"No monster is called \"{parts[0]}\".");
            else if (!int.TryParse(parts.ElementAtOrDefault(1) ?? "1", out var count)) row.Complain($"\"{word}\" should be like toadstool:3.");
            else enemies.AddRange(Enumerable.Range(0, count).Select(_ => new MissionEnemyDto
            {
                VisualId = parts[0], Level = level, Rarity = Rarity.Common, IsBoss = word.EndsWith('!'),
            }));
        }
        return enemies;
    }

    static int Power(MissionEnemyDto enemy, GameTables game) =>
        game.Server.Monsters.Find(x => x.Id == enemy.VisualId) is { } fighter
            ? HeroRules.Power(HeroRules.Parameters(fighter, game.Server, enemy.Level, enemy.Rarity)) : 0;
}
