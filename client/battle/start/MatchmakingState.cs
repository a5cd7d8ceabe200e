namespace Korvo.Battle;

/// <summary>How far the search for an opponent has come, as texts that screens compare with.</summary>
public static class MatchmakingState
{
    public const string NONE = "None",
        INIT = "INIT",
        SEARCH_OPPONENT = "SearchOpponent",
        BATTLE_COUNTDOWN = "BattleCountdown",
        START_BATTLE = "StartBattle",
        BATTLE_LEAVE = "BattleLeave";
}
