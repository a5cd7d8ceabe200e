namespace Korvo.LocalServer;

/// <summary>The battles that citizens ask for. They are not on the map, and can be fought only once.</summary>
static class CitizenBattles
{
    static QuestTables GetQuestTables(GameContent content) => content.Tables.Quests;

    static IEnumerable<ErrandTemplate> GetErrands(GameContent content) =>
        GetQuestTables(content).DailyMissions.Concat(GetQuestTables(content).SmallQuests);

    public static ErrandTemplate? FindErrand(this Turn turn, string? id) =>
        GetErrands(turn.Content).FirstOrDefault(errand => errand.Id == id);

    /// <summary>Finds a mission of the map, of a citizen or of the tutorial.</summary>
    public static MissionDTO? FindMission(this GameContent content, string id) =>
        content.Config.GetMission(id)
        ?? GetErrands(content)
            .SelectMany(errand => errand.Battles)
            .Concat(content.Tables.Tutorial.Battles)
            .FirstOrDefault(battle => battle.Id == id);

    /// <summary>Takes the price of a battle that a citizen asks for. Returns null for all other battles.</summary>
    public static MissionDTO? EnterErrand(this Turn turn, string missionId)
    {
        var battles = GetErrands(turn.Content).SelectMany(errand => errand.Battles);
        var battle = battles.FirstOrDefault(battle => battle.Id == missionId);
        if (battle == null)
            return null;

        bool isOpen =
            battle.MissionType == MissionTypes.SMALL_QUEST_MISSION
                ? IsCurrentSmallQuest(turn, battle)
                : IsNextDailyBattle(turn, battle);
        turn.Require(isOpen, "error_errand_gone");
        turn.SetPurpose(battle.Id).Pay(battle.Price);
        return battle;
    }

    /// <summary>Whether a citizen is asking for this battle now.</summary>
    static bool IsCurrentSmallQuest(Turn turn, MissionDTO battle) =>
        turn.FindErrand(turn.Account.SmallQuest.Errand)?.Battles.Contains(battle) == true;

    /// <summary>Whether this is the next battle of the daily mission, which the player must have accepted.</summary>
    static bool IsNextDailyBattle(Turn turn, MissionDTO battle)
    {
        var daily = turn.Account.DailyMission;
        return daily.IsAccepted
            && daily.Ends > turn.UnixNow
            && daily.Battles.Exists(state => state.Tid == battle.Id && state.Status == MissionState.Active);
    }

    /// <summary>
    /// Picks a random request that suits the player's progress. If possible, avoids repeating the last request, and
    /// citizens who are waiting to trade.
    /// </summary>
    public static ErrandTemplate? PickErrand(this Turn turn, List<ErrandTemplate> errands, string? lastId)
    {
        var fitting = errands.FindAll(errand =>
            turn.Account.MeetsAll(errand.From) && !turn.Account.HasOutgrown(errand.Until)
        );
        ExcludeIfPossible(errand => errand.Id == lastId);
        ExcludeIfPossible(errand => turn.Account.Trades.Open.Exists(trade => trade.TargetId == errand.Citizen));
        return fitting.Count == 0 ? null : turn.PickRandom(fitting);

        void ExcludeIfPossible(Predicate<ErrandTemplate> isUnfit)
        {
            if (!fitting.TrueForAll(isUnfit))
                fitting.RemoveAll(isUnfit);
        }
    }
}
