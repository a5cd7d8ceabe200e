namespace Korvo.LocalServer;

/// <summary>
/// Saves a battle when its player leaves, because the server may stop together with the game. The player continues it
/// when he returns, so closing the game does not save him from a defeat.
/// </summary>
static class UnfinishedBattles
{
    [EventHandler]
    static void SaveBattle(Turn turn, PlayerDisconnected disconnected)
    {
        var deposit = turn.Account.BattleDeposit;
        var running = turn.Server.Battles.FindCurrentBattle(turn.Player);
        // A challenged player has no deposit for the battle, so it is not saved for him.
        if (running != null && running.Plan.Id == deposit.BattleId)
            deposit.UnfinishedBattle = running.Execute(
                turn.Player,
                (battle, side) => Recording.Create(turn, battle, side)
            );
    }

    /// <summary>
    /// Resumes the battle that was running when the server stopped. It is lost if the simulation or its tables have
    /// changed, if another player took part in it, or if the bot in it has started another battle.
    /// </summary>
    public static void ResumeBattle(this Turn turn)
    {
        var recording = turn.Account.BattleDeposit.UnfinishedBattle;
        turn.Account.BattleDeposit.UnfinishedBattle = null;
        bool isStillRunning = turn.Server.Battles.FindCurrentBattle(turn.Player) != null;
        if (recording == null || isStillRunning || !recording.CanPlay(turn.Content))
            return;

        var battle = recording.Resume(turn.Content);
        var others = battle.Plan.Parties.Select(party => party.Player).Where(player => player != turn.Player);
        if (
            others.All(other =>
                turn.Server.Accounts.IsBot(other) && turn.Server.Battles.FindCurrentBattle(other) == null
            )
        )
            turn.Server.Battles.Add(new(battle, turn.Now));
    }
}
