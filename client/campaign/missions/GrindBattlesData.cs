namespace Korvo.Game.Player;

using Korvo.Remote;

/// <summary>
/// The unlocked levels and the wins of each expedition. An update from the server may contain only some of the
/// expeditions.
/// </summary>
public sealed class GrindBattlesData
{
    readonly Dictionary<string, GrindMissionProgression> _progressions = [];
    readonly Dictionary<string, PlayerBattleStatistic.Statistic> _statistic = [];

    /// <summary>The progress of an expedition, with its levels sorted by difficulty; null if it is unknown.</summary>
    public GrindMissionProgression GetProgress(string grindId) => _progressions.GetValueOrDefault(grindId ?? "");

    public PlayerBattleStatistic.Statistic GetStatistic(string grindId) => _statistic.GetValueOrDefault(grindId);

    public void SetProgress(PlayerBattleProgression progression)
    {
        foreach (var entry in progression.GrindMissionProgressions ?? [])
        {
            if (entry.TemplateId == null)
                continue;
            entry.LevelsMissionId ??= [];
            entry.LevelsMissionId.RemoveAll(level => level == null);
            entry.LevelsMissionId.Sort((a, b) => a.Difficulty.CompareTo(b.Difficulty));
            _progressions[entry.TemplateId] = entry;
        }
    }

    /// <summary>
    /// Returns the expeditions that have new wins since the last update. Ignores expeditions that are updated for the
    /// first time.
    /// </summary>
    public List<NewWin> SetStatistic(PlayerBattleStatistic statistic)
    {
        var wins = new List<NewWin>();
        foreach (var entry in statistic.BattleStatistic ?? [])
        {
            if (entry.TemplateId == null)
                continue;
            bool isFirstUpdate = _statistic.TryAdd(entry.TemplateId, entry);
            if (isFirstUpdate)
                continue;

            var known = _statistic[entry.TemplateId];
            if (known.WinCount != entry.WinCount)
                wins.Add(new(entry.TemplateId, entry.WinCount));
            known.Set(entry);
        }
        return wins;
    }

    public readonly record struct NewWin(string GrindId, int WinCount);
}
