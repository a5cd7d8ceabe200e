/*
 * Plays scripted server snapshots to a battle client and checks what units show when stuns,
 * pushes, jumps, walks, attacks and deaths overlap. A test edits the shared entities (state,
 * position, speed, auras), and the change reaches the unit with the next snapshot that is played
 * or handed to the model. The result is then read from the unit's animation state, its cell or a
 * service of the battle. Entities keep their state and auras until a test replaces them, so the
 * order of edits and snapshots is the script itself. Some tests drive bodies, movers and effects
 * directly, where timing within a frame matters.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.BattleUnit.Effects;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Battle.Messenger;
using Korvo.Battle.UI;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Interfaces;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>What a unit shows if several things happen to it at once, and how it dies.</summary>
public sealed class UnitActionTests : ScriptedBattleFixture
{
    /// <summary>
    /// Replaces the whole list, so an aura that should go on must be named again: a toad stunned in
    /// a jump gets both Jump and Stun. Without tags the list is empty and his auras end. The unit
    /// learns of it with the next snapshot.
    /// </summary>
    void SetAuras(string id, params string[] tags) =>
        FindEntity(id).Auras = Array.ConvertAll(tags, tag => CreateAura(tag, tag));

    /// <summary>
    /// Gives the auras different ids but the same stun tag, so that several stuns can run side by
    /// side.
    /// </summary>
    void Stun(string id, params string[] looks) =>
        FindEntity(id).Auras = Array.ConvertAll(looks, look => CreateAura(look, AuraTags.Stun));

    /// <summary>
    /// The look doubles as the id, so the same look in two snapshots is the same aura. LastTime
    /// stays at 1; a test ends an aura by leaving it out of the list.
    /// </summary>
    static BattleEntityAura CreateAura(string look, string tag) =>
        new()
        {
            Id = look,
            VisualId = look,
            Tag = tag,
            LastTime = 1,
        };

    static int CountPanels() =>
        SceneObject.FindActiveComponents<BattleUnitIndicators>().Count(panel => panel.IsActiveAndEnabled);

    /// <summary>
    /// Covers an attack that is still pending and one whose animation already runs. The stun has to
    /// cancel both, or the strike would show in the middle of the stun.
    /// </summary>
    [Theory]
    [InlineData(12, "Idle")] // He has not raised his arm yet.
    [InlineData(6, "melee")]
    public void A_stun_interrupts_an_attack_and_continues_after_a_push(int stepsUntilHit, string animation)
    {
        var toad = FindEntity(Toad);
        toad.State = UnitState.attack;
        PlaySnapshot(CreateCast(stepsUntilHit));
        Assert.Equal(animation, GetAnimationState(Toad));

        SetAuras(Toad, AuraTags.Stun);
        PlaySnapshots(3);
        Assert.Equal("Stun", GetAnimationState(Toad));
        // Counting the one with the cast, 13 snapshots have been played after this, more than the
        // 12 steps of the longer case.
        PlaySnapshots(9); // During this time, he would have struck.
        Assert.Equal("Stun", GetAnimationState(Toad));

        // A push outranks the stun while the unit flies. The aura is still listed, so he must
        // return to Stun after landing, not to Idle.
        toad.State = UnitState.push;
        toad.Position = new(3, 3);
        PlaySnapshot();
        Assert.Equal("Push", GetAnimationState(Toad));
        toad.State = UnitState.idle;
        PlaySnapshots(6);
        Assert.Equal("Stun", GetAnimationState(Toad));
        Assert.Equal(new Vector2(3, 3), GetCell(Toad));

        SetAuras(Toad); // None: the stun ends.
        PlaySnapshots(2);
        Assert.Equal("Idle", GetAnimationState(Toad));
    }

    /// <summary>
    /// The aura in force on landing decides the final pose, not the one with which the flight
    /// began.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_pushed_unit_keeps_flying_when_a_stun_starts_or_ends(bool isStunnedBefore, bool isStunnedAfterwards)
    {
        var toad = FindEntity(Toad);
        SetAuras(Toad, isStunnedBefore ? [AuraTags.Stun] : []);
        PlaySnapshot();

        // The stun changes while he flies.
        toad.State = UnitState.push;
        toad.Position = new(3, 3);
        PlaySnapshot();
        SetAuras(Toad, isStunnedAfterwards ? [AuraTags.Stun] : []);
        PlaySnapshot();
        Assert.Equal("Push", GetAnimationState(Toad));
        Assert.NotEqual(toad.Position, GetCell(Toad));

        toad.State = UnitState.idle;
        PlaySnapshots(8);
        Assert.Equal(toad.Position, GetCell(Toad));
        Assert.Equal(isStunnedAfterwards ? "Stun" : "Idle", GetAnimationState(Toad));
    }

    [Fact]
    public void A_unit_stunned_during_a_jump_lands_first()
    {
        var toad = FindEntity(Toad);
        // The aura has to be there before the cast, because it turns the attack into a jump to the
        // new cell.
        SetAuras(Toad, AuraTags.Jump);
        toad.Position = new(3, 3);
        toad.State = UnitState.attack;
        PlaySnapshot(CreateCast(remainingSteps: 6));

        // He is stunned in the air.
        SetAuras(Toad, AuraTags.Jump, AuraTags.Stun);
        PlaySnapshot();
        Assert.NotEqual(toad.Position, GetCell(Toad));
        Assert.NotEqual("Stun", GetAnimationState(Toad));

        // Seven snapshots outlast the 6 steps of the cast. The stun was held back in the air and
        // must show now, as its aura is still listed.
        PlaySnapshots(7);
        Assert.Equal(toad.Position, GetCell(Toad));
        Assert.Equal("Stun", GetAnimationState(Toad));
    }

    [Theory]
    [InlineData(6.5f)] // He arrives in the middle of the first step of the cast.
    [InlineData(5.5f)] // At its end.
    [InlineData(4.5f)] // In the next step.
    public void An_attack_that_has_waited_for_a_walk_still_hits_in_time(float walkingSpeed)
    {
        // Stays 0 if no hit comes, which puts the difference below outside the range. After
        // several hits it holds the time of the last one.
        double hitTime = 0;
        GetUnit(Toad).BodyNode.GetComponent<BattleUnitAnimator>().HitObservable.Subscribe(_ => hitTime = Clock.Time);
        var toad = FindEntity(Toad);
        toad.Speed = walkingSpeed;
        toad.Position = new(5, 4);
        PlaySnapshot();

        toad.State = UnitState.attack;
        double castTime = Clock.Time;
        for (int left = 5; left > 0; left--)
            PlaySnapshot(CreateCast(left));

        // From 5 steps left to 1 are four steps of 0.1 seconds. With the tolerance, 0.379 to 0.421
        // seconds pass, whatever the walking speed was.
        const double hitDelay = 0.4; // The server hits when one step is left.
        const double oneFrame = 0.021;
        Assert.InRange(hitTime - castTime, hitDelay - oneFrame, hitDelay + oneFrame);
    }

    /// <summary>
    /// The shake begins while the pointer is held and must not break out later, when the release
    /// lets the camera move again.
    /// </summary>
    [Fact]
    public void A_heavy_hit_does_not_shake_the_camera_after_the_player_has_released_the_pointer()
    {
        var camera = Camera.Main.GetComponent<FightCamera>();
        PlayerInput.PressPointer();
        PlaySnapshot();
        camera.Shake(metres: 5);
        PlaySnapshots(10);
        PlayerInput.ReleasePointer();

        for (int frame = 0; frame < 30; frame++)
        {
            // Compares neighbouring frames, not start and end, so the camera may travel far as
            // long as no single frame moves it by more than half a metre.
            var before = camera.Transform.Position;
            _pair.Step();
            Assert.InRange(Vector3.Distance(before, camera.Transform.Position), 0, 0.5f);
        }
    }

    [Fact]
    public void Overlapping_stuns_last_until_the_last_one_ends()
    {
        // Passes from the first stun through both to the second. The unit must stay stunned
        // although the aura that began it is gone in the last round.
        foreach (string[] stuns in new string[][] { ["stun"], ["stun", "freeze"], ["freeze"] })
        {
            Stun(Toad, stuns);
            PlaySnapshots(4);
            Assert.Equal("Stun", GetAnimationState(Toad));
        }

        // One stun ends in the same step in which another one starts.
        Stun(Toad, "burst");
        PlaySnapshots(4);
        Assert.Equal("Stun", GetAnimationState(Toad));

        Stun(Toad);
        PlaySnapshots(4);
        Assert.Equal("Idle", GetAnimationState(Toad));
    }

    [Fact]
    public void Auras_decide_how_a_unit_moves_to_another_cell()
    {
        var toad = FindEntity(Toad);
        // He teleports at once.
        SetAuras(Toad, AuraTags.Teleport);
        toad.Position = new(3, 5);
        // Updates the model without playing a frame, so a unit that walked or slid could not have
        // arrived yet.
        Model.Update(CreateSnapshot());
        Assert.Equal(toad.Position, GetCell(Toad));

        // A jump starts with the attack.
        SetAuras(Toad, AuraTags.Jump);
        toad.Position = new(5, 3);
        toad.State = UnitState.attack;
        // The state alone must not start the jump: without a cast he stays at (3, 5).
        PlaySnapshots(3);
        Assert.Equal(new(3, 5), GetCell(Toad));
        PlaySnapshot(CreateCast(6));
        PlaySnapshots(6);
        Assert.Equal(toad.Position, GetCell(Toad));

        // A hook pulls him like a stunned unit.
        SetAuras(Toad, AuraTags.Hook);
        toad.Position = new(2, 3);
        toad.State = UnitState.idle;
        PlaySnapshots(6);
        toad.Position = new(5, 3);
        PlaySnapshot();
        // No stun aura is listed; the pull itself causes the pose. It ends on arrival although the
        // hook aura remains.
        Assert.Equal("Stun", GetAnimationState(Toad));
        PlaySnapshots(8);
        Assert.Equal(toad.Position, GetCell(Toad));
        Assert.Equal("Idle", GetAnimationState(Toad));

        // A steadfast unit cannot be pushed.
        SetAuras(Toad, AuraTags.Steadfastness);
        PlaySnapshots(3);
        toad.Position = new(3, 3);
        toad.State = UnitState.push;
        PlaySnapshots(6);
        Assert.Equal(new(5, 3), GetCell(Toad));
    }

    [Fact]
    public void A_walk_that_waits_for_an_attack_still_ends_at_the_newest_cell()
    {
        var toad = FindEntity(Toad);
        toad.Speed = 2.5f;
        toad.Position = new(5, 3);
        toad.State = UnitState.attack;
        PlaySnapshot(CreateCast(remainingSteps: 9));

        // The server already reports a walk to the next cell, but the attack comes first.
        toad.Position = new(4, 3);
        toad.State = UnitState.walk;
        PlaySnapshot();
        Assert.NotEqual("Walk", GetAnimationState(Toad));

        // So he is late: he has only just set off when the server reports the second cell.
        PlaySnapshots(3);
        Assert.Equal("Walk", GetAnimationState(Toad));
        Assert.Equal(new Vector2(5, 3), GetCell(Toad));
        // The walk to (4, 3) is still going on when its target changes. If the new cell were
        // dropped, he would stop one cell short.
        toad.Position = new(3, 3);
        PlaySnapshots(4);

        toad.State = UnitState.idle;
        PlaySnapshots(15);
        Assert.Equal(new Vector2(3, 3), GetCell(Toad));
        Assert.Equal("Idle", GetAnimationState(Toad));
    }

    [Fact]
    public void Dead_units_stay_down_and_are_removed_after_the_round()
    {
        var deaths = RecordSignals<BattleUnitDiedSignal>();
        // One unit dies before it has raised its arm. The other is missing after a jump forward, with full health.
        PlaySnapshot(
            new()
            {
                uid = "late",
                visualId = "melee",
                ownerId = Imp,
                targetId = Toad,
                remainCastUpdates = 12,
            }
        );
        FindEntity(Imp).State = UnitState.die;
        PlaySnapshot(fire: CreateHit(new() { Damage = FindEntity(Imp).Health }));
        // The toad gets neither a die state nor a hit. He is merely missing from the refreshed
        // snapshot, and that has to count as a death.
        _entities.Remove(FindEntity(Toad));
        Model.RefreshCurrentStates(CreateSnapshot());
        PlaySnapshots(12);

        Bus.RaiseEvent(new RoundEndSignal());
        Bus.RaiseEvent(new BattleEndSignal(false));
        _status = BattleStatus.WaitingForOpponent;
        PlaySnapshots(15);
        // Checks order and number: a second signal for either unit would lengthen the list.
        Assert.Equal([Imp, Toad], deaths.Select(death => death.BattleUnit.Uid));
        Assert.Equal("Gone", GetAnimationState(Imp));
        Assert.Equal("Gone", GetAnimationState(Toad));
        Assert.Equal(UnitCount - 2, CountPanels());

        // Until now the dead could still be looked up. The transition to the new round takes them
        // out of the battle, one frame later at the latest.
        Bus.RaiseEvent(new TransitToNewRoundCompleteSignal());
        _pair.Step();
        Assert.Equal(UnitCount - 2, _battle.Units.Count());
    }

    /// <summary>
    /// The aura puts the imp in a stance. Losing it in the very snapshot that kills him must not
    /// bring back a pose from which the pending strike could still start.
    /// </summary>
    [Fact]
    public void A_unit_that_dies_in_its_stance_does_not_strike_any_more()
    {
        SetAuras(Imp, AuraTags.Steadfastness);
        PlaySnapshots(3);
        PlaySnapshot(
            new()
            {
                uid = "late",
                visualId = "melee",
                ownerId = Imp,
                targetId = Toad,
                remainCastUpdates = 12,
            }
        );
        FindEntity(Imp).State = UnitState.die;
        SetAuras(Imp); // The server ends the auras of a dead unit in the same step.
        PlaySnapshot(fire: CreateHit(new() { Damage = FindEntity(Imp).Health }));
        PlaySnapshots(12);
        Assert.Contains(GetAnimationState(Imp), new[] { "Death", "Gone" });
    }

    [Fact]
    public void The_next_unit_in_a_body_starts_its_walk_like_the_last_one()
    {
        var body = GetUnit(Toad).BodyNode;
        var figure = body.GetComponent<Animator>();
        var animator = body.GetComponent<BattleUnitAnimator>();
        animator.UpdateWalkOffsetIfNeed();
        const float start = 9; // Not among the points from which the animator chooses.
        // Writes the value straight into the figure, so a new choice by the animator would show as
        // a different number.
        figure.SetFloat(AnimationConst.WALK_OFFSET, start);

        // Dispose and Construct on the same figure imitate a body that passes to the next unit.
        // The offset must survive both, and the update after them must not choose again.
        animator.Dispose();
        animator.Construct([figure]);
        animator.UpdateWalkOffsetIfNeed();
        Assert.Equal(start, figure.GetFloat(AnimationConst.WALK_OFFSET));
    }

    [Fact]
    public void A_turn_goes_on_if_the_unit_is_told_to_look_where_it_still_looks()
    {
        var body = GetUnit(Toad).BodyNode;
        var mover = GetUnit(Toad).RootObject.Container.Resolve<IMover>();
        var before = body.Euler;
        var aside = before with { Y = before.Y + 90 };
        mover.SetRotation(aside, animateTime: 0.2f);
        // No frame has passed since the first call, so the body still has its old angle. A request
        // for that angle must not cancel the turn by 90 degrees.
        mover.SetRotation(before, animateTime: 0.2f);
        _pair.Step(20);
        Assert.Equal(0, Angles.GetDifference(aside.Y, body.Euler.Y), tolerance: 1);
    }

    /// <summary>The second team sees the map mirrored, so its edge is on the other side.</summary>
    [Theory, InlineData(BattleTeamEnum.TEAM_ONE, -90), InlineData(BattleTeamEnum.TEAM_TWO, 90)]
    public void A_dying_unit_turns_so_that_it_falls_inside_the_field(BattleTeamEnum team, float angle)
    {
        var invite = _battle.GetService<BattleInviteCallbackModel>();
        invite.Team = team;
        _battle.GetService<BattleMapSettings>().UpdateByInvite(invite);
        // Column 0 lies at the edge of the map, so a fall away from the field would end outside.
        FindEntity(Imp).Position = new(0, 3);
        Model.RefreshCurrentStates(CreateSnapshot());
        GetUnit(Imp).ChangeRotation(new(0, angle, 0));
        // Without this check, the last one could pass although the imp had never turned.
        Assert.True(IsEdgeBehindImp());

        PlaySnapshot(fire: CreateHit(new() { Damage = FindEntity(Imp).Health }));
        PlaySnapshots(4);
        Assert.False(IsEdgeBehindImp()); // Units fall backwards.

        bool IsEdgeBehindImp()
        {
            const float cellDistance = 1.4f; // metres
            var behind = GetUnit(Imp).Position - GetUnit(Imp).BodyNode.Forward * cellDistance;
            return _battle.GetService<WorldGrid>().IsCellOutOfMap(behind);
        }
    }

    /// <summary>Removes the imp from the field, and adds it again with another look, all within one frame.</summary>
    void ReplaceImp(string newLook)
    {
        var imp = FindEntity(Imp);
        _entities.Remove(imp);
        // The first update has to see the field without the imp, so that his unit is released; the
        // second one then builds a new unit. With a single update he would not have been missing
        // at all.
        Model.Update(CreateSnapshot());

        imp.VisualId = newLook;
        _entities.Add(imp);
        Model.Update(CreateSnapshot());
    }

    /// <summary>Starts the time before a fight. Only then do units leave the field at once.</summary>
    void WaitForFight()
    {
        _status = BattleStatus.WaitingForOpponent;
        PlaySnapshot();
    }

    [Fact]
    public void A_units_body_can_be_reused_several_times_within_a_frame()
    {
        WaitForFight();
        var firstUnit = GetUnit(Imp);
        var body = firstUnit.BodyNode;

        ReplaceImp(newLook: "cobble");
        ReplaceImp(newLook: "no_such_look");
        ReplaceImp(newLook: Toad);
        ReplaceImp(newLook: Imp);
        PlaySnapshots(5);
        Assert.False(firstUnit.RootObject.IsAlive);
        Assert.Equal(body, GetUnit(Imp).BodyNode);
        Assert.Equal("Idle", GetAnimationState(Imp));

        // Only the last model is left, and it is visible.
        Assert.Single(body.Object.GetComponentsInChildren<ModelAudioData>());
        Assert.Contains(body.Object.GetComponentsInChildren<Renderer>(), part => part.IsActiveAndEnabled);

        // No unit was added twice, and none has left its health bar behind.
        Assert.DoesNotContain(_pair.Log, line => line.Contains("UnitsInBattle already contains that unit"));
        Assert.Equal(UnitCount, CountPanels());
    }

    [Fact]
    public void A_unit_with_an_unknown_look_is_shown_all_the_same()
    {
        WaitForFight();
        ReplaceImp(newLook: "no_such_look");
        PlaySnapshots(3);
        Assert.Contains(
            GetUnit(Imp).BodyNode.GetComponent<DummyController>().BodyParts,
            part => part.IsActiveAndEnabled
        );
        Assert.Equal("Idle", GetAnimationState(Imp));
    }

    /// <summary>Adds a unit of another player who fights on the player's side.</summary>
    void AddAlly(Vector2 position, string type)
    {
        var ally = Json.Copy(FindEntity(Toad));
        ally.Id = "ally";
        ally.Type = type;
        ally.Position = position;
        ally.TeamSide = BattleTeamEnum.TEAM_ONE;
        // The side makes him a friend, the different team id makes him another player's unit.
        ally.TeamId = 7;
        _entities.Add(ally);
        PlaySnapshots(3);
    }

    [Theory, InlineData(EntityTypes.Unit), InlineData(EntityTypes.Tower)]
    public void Units_of_an_allied_player_are_friendly_but_do_not_count_as_the_players_own(string type)
    {
        // Half of the units belong to the player. The ally joins the same side, so counting by
        // side would give one too many.
        const int ownHeroes = UnitCount / 2;
        AddAlly(position: new(2, 4), type);

        Assert.Equal(TeamAttitude.Friendly, GetUnit("ally").Team);
        Assert.Equal(TeamAttitude.Enemy, GetUnit(Imp).Team);
        Assert.Equal(ownHeroes, _battle.GetService<UnitsInBattle>().FriendlyUnitsCount.Value);
    }

    [Fact]
    public void An_allied_tower_between_cells_occupies_only_one_of_them()
    {
        AddAlly(position: new(2.5f, 3.5f), EntityTypes.Tower);

        var units = _battle.GetService<UnitsInBattle>();
        // 2.5 becomes 2 and 3.5 becomes 4. Rounding halves up would give (3, 4), and cutting them
        // off (2, 3), which the next check rules out.
        Assert.True(units.IsCellBusyByAlly(new(2, 4))); // Halves are rounded to even numbers.
        Assert.False(units.IsCellBusyByAlly(new(2, 3)));

        // Enemies do not count.
        var enemyCell = GetCell(Imp);
        Assert.False(units.IsCellBusyByAlly(new((int)enemyCell.X, (int)enemyCell.Y)));
    }

    [Fact]
    public void Each_unit_has_its_own_messenger() =>
        Assert.NotSame(
            GetUnit(Imp).RootObject.Container.Resolve<UnitMessenger>(),
            GetUnit(Toad).RootObject.Container.Resolve<UnitMessenger>()
        );

    [Fact]
    public void An_enemy_in_stealth_is_invisible()
    {
        bool IsSeen() => GetUnit(Imp).BodyNode.Object.GetComponentsInChildren<MeshRenderer>().Any(part => part.Enabled);
        SetAuras(Imp, AuraTags.Stealth);
        PlaySnapshot();
        GetUnit(Imp).ShowEntity(isServiceShow: true); // As if his model had only loaded now.
        Assert.False(IsSeen());

        SetAuras(Imp);
        PlaySnapshot();
        Assert.True(IsSeen());
    }

    [Fact]
    public void A_second_stun_is_rejected_and_effects_end_on_time_or_at_death()
    {
        var imp = GetUnit(Imp);
        var toad = GetUnit(Toad);
        // Order matters: the first stun must already run when the second is tried. The two damage
        // effects show that this limit does not hold for their kind.
        UnitEffect[] effects =
        [
            new StunEffect(lifeTimeInterval: 0.2f, caster: toad),
            new StunEffect(lifeTimeInterval: 9, caster: imp), // Rejected, even though it has another caster.
            new PeriodicDamageEffect(damage: 1, damagePeriod: 1, caster: toad, lifeTimeInterval: 9),
            new PeriodicDamageEffect(damage: 1, damagePeriod: 1, caster: imp, lifeTimeInterval: 9),
        ];
        Assert.Equal([true, false, true, true], effects.Select(imp.AddEffect));

        // After 0.3 seconds, the first stun has ended.
        var aggregator = imp.RootObject.Container.Resolve<BattleUnitEffectAggregator>();
        PlaySnapshots(3);
        Assert.Equal(effects[2..], aggregator.GetEffects<UnitEffect>());

        // The 9 seconds of the damage effects are far from over, so it is the death that must
        // remove them.
        PlaySnapshot(fire: CreateHit(new() { Damage = FindEntity(Imp).Health }));
        Assert.False(aggregator.HasAny<UnitEffect>());
    }

    [Fact]
    public void Effects_that_expire_together_end_one_frame_after_another()
    {
        var imp = GetUnit(Imp);
        imp.AddEffect(new StunEffect(lifeTimeInterval: 0.2f, caster: imp));
        imp.AddEffect(new PeriodicDamageEffect(damage: 1, damagePeriod: 1, caster: imp, lifeTimeInterval: 0.2f));
        var effects = imp.RootObject.Container.Resolve<BattleUnitEffectAggregator>();
        // Both effects run out after 0.2 seconds. The wait stops in the first frame without the
        // stun, so the damage effect must still be there now and be gone one frame later.
        _pair.WaitUntil(() => !effects.HasAny<StunEffect>(), "the end of the stun");
        Assert.True(effects.HasAny<PeriodicDamageEffect>());
        _pair.Step();
        Assert.False(effects.HasAny<UnitEffect>());
    }

    [Fact]
    public void An_effect_that_was_removed_by_another_is_no_longer_updated()
    {
        var imp = GetUnit(Imp);
        var effects = imp.RootObject.Container.Resolve<BattleUnitEffectAggregator>();
        int updates = 0;
        // Added first, so that it clears the list before the counter's turn comes in the same
        // round of updates.
        imp.AddEffect(new CustomEffect(effects.ClearEffects));
        imp.AddEffect(new CustomEffect(() => updates++));
        PlaySnapshot();
        Assert.False(effects.HasAny<UnitEffect>());
        // Zero rather than one: being on the list when the round of updates starts is not enough
        // to be updated.
        Assert.Equal(0, updates);
    }

    /// <summary>
    /// Lives for 9 seconds, so that it does not expire on its own during the test and can disappear
    /// only by being cleared.
    /// </summary>
    sealed class CustomEffect(Action onUpdate) : UnitEffect(EffectLifeTime.Temporary, lifeTimeInterval: 9, caster: null)
    {
        protected override void UpdateWork() => onUpdate();
    }
}
