namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Adds the enemies of a mission, and calculates its power from them.</summary>
static class EnemyBuilder
{
    const int MaxRounds = 3;
    const int MaxEnemies = 12;

    /// <param name="row">A row of missions.txt or grinds.txt. Several missions of an expedition share a row.</param>
    public static void AddEnemies(MissionDTO mission, SourceRow row, string campaign, GameTables game)
    {
        var rounds = row.GetText("enemies", "")
            .Split('/')
            .Select((round, index) => ParseEnemies(row, round, GetLevel(row, index), game))
            .ToList();
        game.Server.Enemies[mission.Id] = rounds;

        if (game.Server.Battle.Arenas.TryGetValue(campaign, out var arena))
            mission.SceneIds = [arena.Scene];
        else
            row.ReportError($"\"{campaign}\" has no arena in arenas.txt.");
        if (rounds.Count > MaxRounds || rounds.Exists(round => round.Count is 0 or > MaxEnemies))
            row.ReportError($"There can be up to {MaxRounds} rounds of 1 to {MaxEnemies} enemies.");

        // The hardest round counts most, but heroes also keep some wounds from the others.
        float sum = rounds.Sum(round => MathF.Pow(GetPower(round, game), 3.5f));
        int power = (int)MathF.Round(MathF.Pow(sum, 1 / 3.5f));
        mission.NumberOfRounds = rounds.Count;
        mission.Power = power;
        mission.MinRatingForAutoBattle = power;
        mission.BlueRatingForAutoBattle = power * 2;
        // Despite its name, this is not a power. The client compares it with the levels of the player's gear.
        mission.MinTutorialPower = row.GetInt("gear");
    }

    /// <summary>Returns the level of the enemies in a round. In "8/9", 9 is for all rounds after the first.</summary>
    static int GetLevel(SourceRow row, int round)
    {
        string[] levels = row.GetText("level", "1").Split('/');
        if (!int.TryParse(levels[Math.Min(round, levels.Length - 1)], out int level) || level < 1)
            row.ReportError("The level should be like 8 or 8/9.");
        return level;
    }

    /// <summary>Parses enemies. "toadstool:3 king_morel!" means three toadstools, and the king as boss.</summary>
    public static List<MissionEnemyDto> ParseEnemies(SourceRow row, string text, int level, GameTables game)
    {
        var enemies = new List<MissionEnemyDto>();
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = word.TrimEnd('!').Split(':');
            if (!game.Server.Monsters.Exists(x => x.Id == parts[0]))
                row.ReportError($"There is no monster \"{parts[0]}\".");
            else if (!int.TryParse(parts.ElementAtOrDefault(1) ?? "1", out var count))
                row.ReportError($"\"{word}\" should be like toadstool:3.");
            else
                enemies.AddRange(
                    Enumerable
                        .Range(0, count)
                        .Select(_ => new MissionEnemyDto
                        {
                            VisualId = parts[0],
                            Level = level,
                            Rarity = Rarity.Common,
                            IsBoss = word.EndsWith('!'),
                        })
                );
        }
        return enemies;
    }

    public static int GetPower(List<MissionEnemyDto> enemies, GameTables game) =>
        enemies.Sum(enemy =>
            game.Server.Monsters.Find(x => x.Id == enemy.VisualId) is { } fighter
                ? PowerRules.GetMonsterPower(
                    fighter,
                    HeroRules.GetParameters(fighter, game.Server, enemy.Level, enemy.Rarity),
                    enemy.IsBoss,
                    game.Server.Battle
                )
                : 0
        );
}
