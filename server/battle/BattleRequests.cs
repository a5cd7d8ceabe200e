namespace Korvo.LocalServer;

/// <summary>The requests that a client sends over the socket of its battle.</summary>
static class BattleRequests
{
    const string NoBattle = "error_battle_over";

    [Request(RemoteEventName.battle_enter, IsOpen = true, IsRefusedPlainly = true)]
    static BattleInviteCallbackModel Enter(Turn stranger, ServerLoginRequestModel request)
    {
        stranger.Require(int.TryParse(request.PlayerId, out int player), "error_battle_key");
        var turn = stranger.EnterBattle(player, request.InviteKey);
        var running = turn.Server.Battles.Of(player);
        stranger.Require(running != null && running.Plan.Id == request.BattleId, NoBattle);
        // HasEntered is set after the turn, because its end closes an earlier battle socket, which resets the value.
        stranger.Transaction.RunAfterCommit(() =>
            running.With(
                player,
                (_, side) =>
                {
                    side.HasEntered = true;
                }
            )
        );
        // Battles between players and tutorial battles always run at normal speed.
        bool hasOwnPace = running.Plan is { Type: not BattleType.TUTORIAL, Parties.Count: 1 };
        int speed = hasOwnPace && turn.Account.Info.IsPremium ? turn.Account.BattlePace.Speed : 1;
        return running.With(
            player,
            (battle, side) =>
            {
                side.Key = request.InviteKey;
                battle.SetSpeed(speed);
                battle.TakeBack(side);
                return new BattleView(battle, side).Invite();
            }
        );
    }

    [Request(RemoteEventName.battle_ready)]
    static void Watch(Turn turn, BattleReady request) => turn.Command((_, side) => side.IsWatching = true);

    [Request(RemoteEventName.battle_unit_add)]
    static void Add(Turn turn, MoveUnitModel request) =>
        turn.Command((battle, side) => battle.Add(side, request.Uid, request.Position));

    [Request(RemoteEventName.battle_unit_move)]
    static BattleUnitCallbackModel Move(Turn turn, AddUnitModel request) =>
        turn.Entered()
            .With(
                turn.Player,
                (battle, side) =>
                    new BattleView(battle, side).WayOf(
                        battle.IsDebug && !battle.IsToPlace(side, request.Uid)
                            ? battle.Displace(side, request.Uid, request.Position)
                            : battle.Move(side, request.Uid, request.Position)
                    )
            );

    [Request(RemoteEventName.battle_unit_del)]
    static void Remove(Turn turn, RemoveUnitModel request) =>
        turn.Command((battle, side) => battle.Remove(side, request.Uid));

    [Request(RemoteEventName.battle_units_swap)]
    static void Swap(Turn turn, SwapUnitsModel request) =>
        turn.Command((battle, side) => battle.Swap(side, request.Uid1, request.Uid2));

    [Request(RemoteEventName.battle_ready_match)]
    static void Ready(Turn turn, SimpleStringDto request) => turn.Command((battle, side) => battle.Ready(side));

    [Request(RemoteEventName.battle_spell_cast)]
    static BattleSpellCastCallbackModel Cast(Turn turn, SpellCastModel request) =>
        turn.Entered()
            .With(
                turn.Player,
                (battle, side) =>
                    new BattleSpellCastCallbackModel
                    {
                        CastId = battle.Cast(side, request.SpellId, request.SlotIndex, request.Position, request.Uid),
                    }
            );

    [Request(RemoteEventName.battle_play_speed)]
    static void SetSpeed(Turn turn, ChangeBattleSpeed request)
    {
        bool mayHave = request.Speed switch
        {
            0 => turn.Server.Realm.IsForTests,
            1 => true,
            _ => turn.Account.Info.IsPremium,
        };
        turn.Require(mayHave, "error_battle_speed");
        turn.Command((battle, _) => battle.SetSpeed(request.Speed));
        if (request.Speed > 0)
            turn.Account.BattlePace.Speed = request.Speed;
    }

    /// <summary>Shows an emoticon. If the opponent is a bot, it replies with one after about two seconds.</summary>
    [Request(RemoteEventName.battle_emotion)]
    static void ShowFace(Turn turn, EmoticonModel request)
    {
        var faces = turn.Content.Rules.Battle.Emoticons;
        turn.Require(faces.Contains(request.EmotionId), Refusal.BadRequest);
        turn.Command(
            (battle, side) =>
            {
                battle.ShowFace(side, request.EmotionId);
                if (
                    battle.Sides.Find(other => other != side) is { } other
                    && turn.Server.Accounts.IsBot(other.Party.Player)
                )
                    battle.ShowFace(other, faces[turn.Random.Next(faces.Count)], after: turn.Random.Next(15, 30));
            }
        );
    }

    [Request(RemoteEventName.battle_leave)]
    static void Leave(Turn turn, SimpleStringDto request) => turn.Command((battle, side) => battle.GiveUp(side));

    // ---- debug battles ----

    [Request(RemoteEventName.battle_next_step)]
    static void GoOn(Turn turn, SimpleStringDto request) => turn.Debug((battle, _) => battle.AskForStep());

    [Request(RemoteEventName.battle_cheat_switch_step_update)]
    static void SwitchSteps(Turn turn, SimpleStringDto request) =>
        turn.Debug((battle, _) => battle.IsStepByStep ^= true);

    [Request(RemoteEventName.battle_cheat_kill_unit)]
    static void Kill(Turn turn, RemoveUnitModel request) =>
        turn.Debug((battle, side) => battle.Kill(side, request.Uid));

    static void Debug(this Turn turn, Action<Battle, Side> command) =>
        turn.Command(
            (battle, side) =>
            {
                turn.Require(battle.IsDebug, "error_no_debug_battle");
                command(battle, side);
            }
        );

    [Command("win")]
    static void Win(Turn turn, string[] words) => turn.Command((battle, side) => battle.Win(side));

    static void Command(this Turn turn, Action<Battle, Side> command) => turn.Entered().With(turn.Player, command);

    static RunningBattle Entered(this Turn turn) =>
        turn.Server.Battles.Of(turn.Player) is { } running && running.With(turn.Player, (_, side) => side.HasEntered)
            ? running
            : throw new Refusal(NoBattle);
}

/// <summary>The battle speed that the player chose last. His next battles start with it.</summary>
sealed class BattlePace
{
    public int Speed = 1;
}
