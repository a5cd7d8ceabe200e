/*
 * Handles what a client sends over its battle socket, turning requests into calls on the player's
 * current battle. EnterBattle comes first: it authenticates the socket, answers with a view of the
 * battle and, after its turn commits, marks the side as entered. The other handlers get their
 * battle through GetEnteredBattle, mostly by way of RunCommand, and are refused until that mark is
 * set. Debug requests go through RunDebugCommand, which also demands a debug battle. The chosen
 * speed is kept on the account in BattleSpeedSetting, so it outlives the battle.
 */
namespace Korvo.LocalServer;

/// <summary>The requests that a client sends over the socket of its battle.</summary>
static class BattleRequests
{
    const string BattleOverError = "error_battle_over";

    [Request(RemoteEventName.battle_enter, AllowsAnonymous = true, UsesPlainErrorReply = true)]
    static BattleInviteCallbackModel EnterBattle(Turn anonymousTurn, ServerLoginRequestModel request)
    {
        // The turn is still anonymous, so PlayerId is only a claim until AuthenticateBattleSocket
        // has taken it together with the key that came with the invitation. A missing or
        // non-numeric id fails here.
        anonymousTurn.Require(int.TryParse(request.PlayerId, out int player), "error_battle_key");
        var turn = anonymousTurn.AuthenticateBattleSocket(player, request.InviteKey);
        var running = turn.Server.Battles.FindCurrentBattle(player);
        // Having a current battle is not enough: an invitation to battle A is refused once the
        // player's current battle is B.
        turn.Require(running != null && running.Plan.Id == request.BattleId, BattleOverError);

        // The end of this turn closes the player's earlier battle socket, which resets HasEntered. So it is set later.
        turn.Transaction.RunAfterCommit(() => running.Execute(player, MarkAsEntered));

        // Battles between players and tutorial battles always run at normal speed.
        bool canChooseSpeed = running.Plan is { Type: not BattleType.TUTORIAL, Parties.Count: 1 };
        // The stored speed counts only while the account is premium. Without premium the battle
        // starts at 1, but the stored choice stays untouched.
        int speed = canChooseSpeed && turn.Account.Info.IsPremium ? turn.Account.BattlePace.Speed : 1;
        return running.Execute(
            player,
            (battle, side) =>
            {
                side.InviteKey = request.InviteKey; // for the client, this is the id of the battle
                battle.SetSpeed(speed);
                battle.ResetPlacement(side);
                // Built last, so that the reply shows the battle after the speed and the placement
                // were reset.
                return new BattleView(battle, side).CreateInvite();
            }
        );

        static void MarkAsEntered(Battle battle, Side side) => side.HasEntered = true;
    }

    /// <summary>
    /// EndBattle later reads IsWatching to tell RememberVictory whether the client can show the
    /// victory itself.
    /// </summary>
    [Request(RemoteEventName.battle_ready)]
    static void StartWatching(Turn turn, BattleReady request) => turn.RunCommand((_, side) => side.IsWatching = true);

    [Request(RemoteEventName.battle_unit_add)]
    static void AddHero(Turn turn, MoveUnitModel request) =>
        turn.RunCommand((battle, side) => battle.AddHero(side, request.Uid, request.Position));

    /// <summary>
    /// Takes AddUnitModel, while battle_unit_add takes MoveUnitModel; both carry Uid and Position.
    /// It calls Execute itself because the client needs the path as a reply, which RunCommand
    /// cannot return.
    /// </summary>
    [Request(RemoteEventName.battle_unit_move)]
    static BattleUnitCallbackModel MoveHero(Turn turn, AddUnitModel request) =>
        turn.GetEnteredBattle()
            .Execute(
                turn.Player,
                (battle, side) =>
                {
                    // Even in a debug battle, a hero who can be placed moves by the normal rules.
                    // Only when CanPlaceHero says no does the request become a teleport.
                    bool isTesterCommand = battle.IsDebug && !battle.CanPlaceHero(side, request.Uid);
                    var unit = isTesterCommand
                        ? battle.TeleportUnit(side, request.Uid, request.Position)
                        : battle.MoveHero(side, request.Uid, request.Position);
                    return new BattleView(battle, side).CreatePath(unit);
                }
            );

    [Request(RemoteEventName.battle_unit_del)]
    static void RemoveHero(Turn turn, RemoveUnitModel request) =>
        turn.RunCommand((battle, side) => battle.RemoveHero(side, request.Uid));

    [Request(RemoteEventName.battle_units_swap)]
    static void SwapHeroes(Turn turn, SwapUnitsModel request) =>
        turn.RunCommand((battle, side) => battle.SwapHeroes(side, request.Uid1, request.Uid2));

    [Request(RemoteEventName.battle_ready_match)]
    static void ConfirmPlacement(Turn turn, SimpleStringDto request) =>
        turn.RunCommand((battle, side) => battle.ConfirmPlacement(side));

    [Request(RemoteEventName.battle_spell_cast)]
    static BattleSpellCastCallbackModel CastSpell(Turn turn, SpellCastModel request) =>
        turn.GetEnteredBattle()
            .Execute(
                turn.Player,
                (battle, side) =>
                    new BattleSpellCastCallbackModel
                    {
                        CastId = battle.CastSpell(
                            side,
                            request.SpellId,
                            request.SlotIndex,
                            request.Position,
                            request.Uid
                        ),
                    }
            );

    [Request(RemoteEventName.battle_play_speed)]
    static void SetSpeed(Turn turn, ChangeBattleSpeed request)
    {
        // Any other number, even a negative one, falls into the premium case; whether such a speed
        // exists is left to the battle.
        bool isAllowed = request.Speed switch
        {
            0 => turn.Server.Realm.IsTestRealm, // a pause, for testers
            1 => true,
            _ => turn.Account.Info.IsPremium,
        };
        turn.Require(isAllowed, "error_battle_speed");
        turn.RunCommand((battle, _) => battle.SetSpeed(request.Speed)); // refuses speeds that do not exist
        // Reached only if the battle accepted the speed. A pause is not stored, or the next battle
        // would start with speed 0.
        if (request.Speed > 0)
            turn.Account.BattlePace.Speed = request.Speed;
    }

    /// <summary>Shows an emoticon. If the opponent is a bot, it replies with one after about two seconds.</summary>
    [Request(RemoteEventName.battle_emotion)]
    static void ShowEmoticon(Turn turn, EmoticonModel request)
    {
        var emoticons = turn.Content.Tables.Battle.Emoticons;
        turn.Require(emoticons.Contains(request.EmotionId), Refusal.BadRequest);
        turn.RunCommand(
            (battle, side) =>
            {
                battle.ShowEmoticon(side, request.EmotionId);
                var opponent = battle.Sides.Find(other => other != side);
                // There is no reply if the battle has no other side or if the other side's player
                // is not a bot.
                if (opponent == null || !turn.Server.Accounts.IsBot(opponent.Party.Player))
                    return;

                string reply = turn.PickRandom(emoticons);
                // The upper bound is exclusive, so the delay is 15 to 29 steps.
                int delaySteps = turn.Random.Next(15, 30);
                battle.ShowEmoticon(opponent, reply, delaySteps);
            }
        );
    }

    /// <summary>
    /// An undecided battle between players can be given up here, although RequireCanLeaveBattle
    /// refuses to let a player swap it for another one.
    /// </summary>
    [Request(RemoteEventName.battle_leave)]
    static void LeaveBattle(Turn turn, SimpleStringDto request) =>
        turn.RunCommand((battle, side) => battle.GiveUp(side));

    // ---- debug battles ----

    [Request(RemoteEventName.battle_next_step)]
    static void RunNextStep(Turn turn, SimpleStringDto request) =>
        turn.RunDebugCommand((battle, _) => battle.RequestStep());

    /// <summary>
    /// Flips the current state, so sending the request twice changes nothing in the end.
    /// </summary>
    [Request(RemoteEventName.battle_cheat_switch_step_update)]
    static void ToggleStepByStep(Turn turn, SimpleStringDto request) =>
        turn.RunDebugCommand((battle, _) => battle.IsStepByStep ^= true);

    [Request(RemoteEventName.battle_cheat_kill_unit)]
    static void KillUnit(Turn turn, RemoveUnitModel request) =>
        turn.RunDebugCommand((battle, side) => battle.KillUnit(side, request.Uid));

    static void RunDebugCommand(this Turn turn, Action<Battle, Side> command) =>
        turn.RunCommand(
            (battle, side) =>
            {
                // Checked inside the command, on the same battle that it is about to change.
                // StartBattle sets IsDebug only on test realms.
                turn.Require(battle.IsDebug, "error_no_debug_battle");
                command(battle, side);
            }
        );

    [Command("win")]
    static void WinBattle(Turn turn, string[] arguments) =>
        turn.RunCommand((battle, side) => battle.DeclareWinner(side));

    static void RunCommand(this Turn turn, Action<Battle, Side> command) =>
        turn.GetEnteredBattle().Execute(turn.Player, command);

    static RunningBattle GetEnteredBattle(this Turn turn)
    {
        var running = turn.Server.Battles.FindCurrentBattle(turn.Player);
        turn.Require(running != null, BattleOverError);
        // A player who was invited but has not entered gets the same error as one without a
        // battle. The null check must come first, because this one already runs on the battle.
        turn.Require(running.Execute(turn.Player, (_, side) => side.HasEntered), BattleOverError);
        return running;
    }
}

/// <summary>The battle speed that the player chose last. His next battles start with it.</summary>
sealed class BattleSpeedSetting
{
    /// <summary>
    /// Starts at normal speed, which applies until the player chooses another one.
    /// </summary>
    public int Speed = 1;
}
