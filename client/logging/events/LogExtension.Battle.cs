/*
 * Converts the results of battles, labyrinth steps and actions during a fight into analytics
 * events. A method collects its values in an ordered dictionary, where CreateBattleParameters
 * combines them with the heroes' values, and hands it to one of three paths. SendMission also logs
 * the mission's id, SendLabyrinth also logs all the values, and a direct Send has no log call
 * here. Rounds and finished battles have separate event names, so the caller has to report both.
 * Nothing is remembered between calls.
 */
namespace Korvo.Logging;

using static LogCategory;

// Events for battles and their modes. The values of the heroes are passed by the battle.
public static partial class LogExtension
{
    /// <summary>
    /// The instance is only the receiver of the calls. The methods work with their arguments alone.
    /// </summary>
    extension(PrecreatedLogs precreatedLogs)
    {
        // The id is used twice: as the command in the log and as the "mission" value of the "camp"
        // event. The log record therefore tells which mission ended, but not whether it was won.
        public void SendCompanyComplete(
            string companyId,
            string location,
            bool win,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            SendMission(
                companyId,
                "camp",
                CreateBattleParameters(heroes, ("win", win), ("campaign", location), ("mission", companyId))
            );

        // Goes directly to Send, so a round adds no mission record to the log. The round is
        // converted to text, so round 2 is the string "2", while SendGrindRoundComplete passes the
        // number 2. Removing the conversion would change the type of the value in the event.
        public void SendCompanyRoundCompleteDev2Dev(
            string companyId,
            string location,
            bool win,
            int round,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            Send(
                "camp_round",
                CreateBattleParameters(
                    heroes,
                    ("win", win),
                    ("campaign", location),
                    ("mission", companyId),
                    ("round", $"{round}")
                )
            );

        // The id itself is the name of the Firebase event, and there are no parameters. Renaming a
        // mission id therefore renames its event.
        public void SendCompanyCompleteFirebase(string companyId) => FirebaseController.SendCustom(companyId);

        // Only the mission's id is logged as the command. The quest's id appears in the event
        // alone, so the log cannot tell two quests with the same mission apart.
        public void SendDailyQuestComplete(
            string missionId,
            string questId,
            bool win,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            SendMission(
                missionId,
                "daily_quest",
                CreateBattleParameters(heroes, ("win", win), ("mission", missionId), ("quest", questId))
            );

        // Has the same keys as the finished quest plus the round as text, and skips the log like
        // the campaign rounds.
        public void SendDailyQuestRoundCompleteDev2Dev(
            string missionId,
            string questId,
            bool win,
            int round,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            Send(
                "daily_quest_round",
                CreateBattleParameters(
                    heroes,
                    ("win", win),
                    ("mission", missionId),
                    ("quest", questId),
                    ("round", $"{round}")
                )
            );

        // Takes the same values as a daily quest. Only the event name separates the two kinds, so
        // keep the keys of both in step.
        public void SendSmallQuestComplete(
            string missionId,
            string questId,
            bool win,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            SendMission(
                missionId,
                "small_quest",
                CreateBattleParameters(heroes, ("win", win), ("mission", missionId), ("quest", questId))
            );

        public void SendSmallQuestRoundCompleteDev2Dev(
            string missionId,
            string questId,
            bool win,
            int round,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            Send(
                "small_quest_round",
                CreateBattleParameters(
                    heroes,
                    ("win", win),
                    ("mission", missionId),
                    ("quest", questId),
                    ("round", $"{round}")
                )
            );

        // The tutorial battle has no hero values to pass, and CreateBattleParameters takes null
        // for them.
        public void SendCampTutorComplete(string companyId, bool win) =>
            SendMission(
                companyId,
                "camp_tutor",
                CreateBattleParameters(heroes: null, ("win", win), ("mission", companyId))
            );

        // Unlike the rounds of the normal campaign, these go through SendMission, so a battle of
        // three rounds logs the same id three times, plus once for the complete event. The round
        // stays a number.
        public void SendCampTutorRoundComplete(string companyId, bool win, int round) =>
            SendMission(
                companyId,
                "camp_tutor_round",
                CreateBattleParameters(heroes: null, ("win", win), ("mission", companyId), ("round", round))
            );

        // The "is_auto_battle" value separates automatic fights from manual ones, because both
        // share the name "grind".
        public void SendGrindComplete(
            string grindId,
            string location,
            bool win,
            IReadOnlyDictionary<string, string> heroes,
            bool isAuto
        ) =>
            SendMission(
                grindId,
                "grind",
                CreateBattleParameters(
                    heroes,
                    ("win", win),
                    ("campaign", location),
                    ("mission", grindId),
                    ("is_auto_battle", isAuto)
                )
            );

        // Rounds of a grind are logged too, with the same command as the finished grind. In the
        // log the two look alike, and only the event name and the "round" value tell them apart.
        public void SendGrindRoundComplete(
            string grindId,
            string location,
            bool win,
            int round,
            IReadOnlyDictionary<string, string> heroes,
            bool isAuto
        ) =>
            SendMission(
                grindId,
                "grind_round",
                CreateBattleParameters(
                    heroes,
                    ("win", win),
                    ("campaign", location),
                    ("mission", grindId),
                    ("round", round),
                    ("is_auto_battle", isAuto)
                )
            );

        // The level is stored as "tower_level". There is no id that could serve as a log command,
        // so the event goes directly to Send.
        public void SendTowerComplete(int level, bool win, IReadOnlyDictionary<string, string> heroes) =>
            Send("tower", CreateBattleParameters(heroes, ("tower_level", level), ("win", win)));

        /// <param name="opponentId">Negative if there was no opponent.</param>
        public void SendPVPComplete(
            int elo,
            string seasonId,
            string tierId,
            bool win,
            IReadOnlyDictionary<string, string> heroes,
            float searchTime,
            int opponentId
        )
        {
            // A negative opponent id becomes 0: -1 gives 0, while 57 stays 57. The result is kept
            // in a variable because one more entry may follow.
            var values = CreateBattleParameters(
                heroes,
                ("elo", elo),
                ("seasonId", seasonId),
                ("leagueId", tierId),
                ("win", win),
                ("search_time", searchTime),
                ("new_opponent_id", Math.Max(0, opponentId))
            );
            // The total is added only if it can be calculated. If heroes is null or has no
            // "hero_power", SumPowers gets null and the key is left out. The text "10;20;" adds
            // 30, and an empty text adds 0, because 0 is not null.
            if (SumPowers(heroes?.GetValueOrDefault("hero_power")) is { } power)
                values["fighters_pwr"] = power;
            Send("pvp", values);
        }

        // The "power" value is the number given by the caller. It is not calculated from the
        // heroes, as the total for PVP is.
        public void SendLabyrinthComplete(
            bool isFirstFight,
            int labColumn,
            string fightType,
            int labyrinthHeroesPower,
            bool win,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            Send(
                "lab_fights",
                CreateBattleParameters(
                    heroes,
                    ("is_first_fight", isFirstFight),
                    ("lab_column", labColumn),
                    ("fight_type", fightType),
                    ("power", labyrinthHeroesPower),
                    ("win", win)
                )
            );

        // Repeats the entries of the finished fight in the same order and puts the round last, as
        // a number.
        public void SendLabyrinthRoundComplete(
            bool isFirstFight,
            int labColumn,
            string fightType,
            int labyrinthHeroesPower,
            bool win,
            int round,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            Send(
                "lab_fights_round",
                CreateBattleParameters(
                    heroes,
                    ("is_first_fight", isFirstFight),
                    ("lab_column", labColumn),
                    ("fight_type", fightType),
                    ("power", labyrinthHeroesPower),
                    ("win", win),
                    ("round", round)
                )
            );

        // A fight against a clan boss is measured by its wounds, so there is no "win" entry.
        public void SendClanBossComplete(
            int diff,
            string clanBoss,
            int wounds,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            Send(
                "clan_boss_fight",
                CreateBattleParameters(heroes, ("clan_boss", clanBoss), ("diff", diff), ("wounds", wounds))
            );

        // The key is "mission_id" here, while the other missions use "mission". A query over
        // several kinds of missions has to handle both.
        public void SendEventComplete(
            string missionId,
            int diff,
            bool win,
            IReadOnlyDictionary<string, string> heroes
        ) =>
            SendMission(
                missionId,
                "ny_event_campaign_progress",
                CreateBattleParameters(heroes, ("win", win), ("mission_id", missionId), ("diff", diff))
            );

        // The bosses and the heroes' lists arrive as finished texts and are passed on unchanged,
        // so the caller decides their format.
        public void SendLabyrinthGeneration(
            string labId,
            string labLevel,
            int userPower,
            string boss1,
            string boss2,
            string heroes,
            string heroesRune,
            string heroesEnchant
        ) =>
            SendLabyrinth(
                "lab_generation",
                CreateParametersWithBalance(
                    ("lab_id", labId),
                    ("lab_level", labLevel),
                    ("user_pwr", userPower),
                    ("boss_1", boss1),
                    ("boss_2", boss2),
                    ("heroes", heroes),
                    ("hero_rune", heroesRune),
                    ("hero_enchant", heroesEnchant)
                )
            );

        // The order of the arguments differs from that of the event: the counts of living and dead
        // heroes come before the choices here, but last in the event. Several neighbouring
        // arguments are strings, so the compiler does not notice if two are swapped.
        public void SendLabyrinthSelectedCell(
            int column,
            string cellType,
            string notSelectedCellType,
            int heroesLive,
            int heroesDead,
            string selectedHero,
            string notSelectedHero,
            string resurrectedHero,
            string notResurrectedHero,
            string selectedBuff,
            string notSelectedBuff
        ) =>
            SendLabyrinth(
                "lab_cell_choice",
                CreateParametersWithBalance(
                    ("lab_column", column),
                    ("cell_type", cellType),
                    ("not_selected_cells_type", notSelectedCellType),
                    ("selected_hero", selectedHero),
                    ("not_selected_heroes", notSelectedHero),
                    ("resurrected_hero", resurrectedHero),
                    ("not_resurrected_heroes", notResurrectedHero),
                    ("selected_buff", selectedBuff),
                    ("not_selected_buffs", notSelectedBuff),
                    ("heroes_alive", heroesLive),
                    ("heroes_dead", heroesDead)
                )
            );

        public void PhoenixBloodUsing(int column, string unit, string type) =>
            SendLabyrinth(
                "phoenix_blood_using",
                CreateParametersWithBalance(("lab_column", column), ("chosen_unit", unit), ("res_or_heal", type))
            );

        // The caller chooses the whole event name, and ReportMilestone handles the rest.
        public void SendAppsflyerMissionEvent(string eventName) => ReportMilestone(eventName);

        public void SendEmoticon(string emoticonId)
        {
            Show(BATTLE, "SendEmoticon", "emoticon", emoticonId);
            Send("send_emoticon", Values(("emoticon", emoticonId)));
        }

        // The object comes before the event type in the values, in reverse order of the arguments.
        public void DragOrClickInBattleEvent(string eventType, string objectType) =>
            Report(
                "drag_or_click_in_battle",
                CreateParametersAfterBalance(("object_type", objectType), ("event_type", eventType))
            );
    }

    /// <summary>Sends the event of a finished mission. The log uses the mission's id as the command.</summary>
    static void SendMission(string missionId, string name, OrderedDictionary<string, object> values)
    {
        // Logs the id without the values. An analysis of the log alone therefore sees that a
        // mission was reported, but not its result.
        Show(PLAYER_STATE, missionId);
        Send(name, values);
    }

    static void SendLabyrinth(string name, OrderedDictionary<string, object> values)
    {
        // The event is sent before the log call builds its parameters. The event's name becomes
        // the tag of the record, so adding "lab_generation" to DisabledLogTags mutes that record
        // without touching this call to Send.
        Send(name, values);
        VantorLog.Log(PLAYER_STATE, LogParameters.AddLogTagStatic(name), ConvertParameters(values));
    }

    /// <summary>Adds up the numbers in a text such as "10;20;". Returns null if one of them is invalid.</summary>
    static int? SumPowers(string powers)
    {
        // A missing text gives null, but an empty one gives 0, because the loop then has nothing
        // to add. The caller relies on this difference to decide whether the entry exists.
        if (powers == null)
            return null;
        int sum = 0;
        // Removing empty entries allows the separator at the end: "10;20;" yields "10" and "20",
        // so the sum is 30. With "10;x;20" the result is null and not a partial sum, so a wrong
        // total is never reported.
        foreach (string text in powers.Split(';', StringSplitOptions.RemoveEmptyEntries))
            if (int.TryParse(text, out int power))
                sum += power;
            else
                return null;
        return sum;
    }
}
