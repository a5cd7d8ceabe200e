namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit.Effects;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Battle.Messenger;
using Korvo.Battle.UI;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>What a unit shows if several things happen to it at once, and how it dies.</summary>
public sealed class UnitActionTests : ScriptedFight
{
    void Give(string id, params string[] tags) => Entity(id).Auras = Array.ConvertAll(tags, tag => Aura(tag, tag));

    void Stun(string id, params string[] looks) =>
        Entity(id).Auras = Array.ConvertAll(looks, look => Aura(look, AuraTags.Stun));

    static BattleEntityAura Aura(string look, string tag) =>
        new()
        {
            Id = look,
            VisualId = look,
            Tag = tag,
            LastTime = 1,
        };

    [Fact]
    public void A_stun_ends_a_wind_up_and_outlasts_a_push()
    {
        var toad = Entity(Toad);
        toad.State = UnitState.attack;
        Step(Cast(12));
        Give(Toad, AuraTags.Stun);
        Steps(12);
        Assert.Equal("Stun", MoveOf(Toad));

        toad.State = UnitState.push;
        toad.Position = new(3, 3);
        Step();
        Assert.Equal("Push", MoveOf(Toad));
        toad.State = UnitState.idle;
        Steps(6);
        Assert.Equal("Stun", MoveOf(Toad));
        Assert.Equal(new Vector2(3, 3), CellOf(Toad));
        Give(Toad);
        Steps(2);
        Assert.Equal("Idle", MoveOf(Toad));
    }

    [Theory]
    [InlineData(true)] // the stun ends before he lands
    [InlineData(false)]
    public void Who_is_thrown_flies_on_through_the_beginning_and_the_end_of_a_stun(bool endsInFlight)
    {
        var toad = Entity(Toad);
        if (endsInFlight)
            Stun(Toad, "stun");
        Step();
        toad.State = UnitState.push;
        toad.Position = new(3, 3);
        Step();
        Stun(Toad, endsInFlight ? [] : ["stun"]);
        Step();
        Assert.Equal("Push", MoveOf(Toad));
        Assert.NotEqual(toad.Position, CellOf(Toad));
        toad.State = UnitState.idle;
        Steps(8);
        Assert.Equal(toad.Position, CellOf(Toad));
        Assert.Equal(endsInFlight ? "Idle" : "Stun", MoveOf(Toad));
    }

    [Fact]
    public void Who_is_stunned_in_a_leap_lands_first()
    {
        var toad = Entity(Toad);
        Give(Toad, AuraTags.Jump);
        toad.Position = new(3, 3);
        toad.State = UnitState.attack;
        Step(Cast(6));
        Assert.NotEqual(toad.Position, CellOf(Toad));
        toad.Auras = [.. toad.Auras, Aura("stun", AuraTags.Stun)];
        Steps(8);
        Assert.Equal(toad.Position, CellOf(Toad));
        Assert.Equal("Stun", MoveOf(Toad));
    }

    [Fact]
    public void Who_is_stunned_twice_over_reels_until_the_last_stun_ends()
    {
        foreach (string[] stuns in new string[][] { ["stun"], ["stun", "freeze"], ["freeze"] })
        {
            Stun(Toad, stuns);
            Steps(4);
            Assert.Equal("Stun", MoveOf(Toad));
        }
        Stun(Toad, "burst");
        Steps(4);
        Assert.Equal("Stun", MoveOf(Toad));
        Stun(Toad);
        Steps(4);
        Assert.Equal("Idle", MoveOf(Toad));
    }

    [Fact]
    public void Auras_decide_how_he_comes_to_another_cell()
    {
        var toad = Entity(Toad);
        Give(Toad, AuraTags.Teleport);
        toad.Position = new(3, 5);
        Model.Update(Snapshot());
        Assert.Equal(toad.Position, CellOf(Toad));

        Give(Toad, AuraTags.Jump);
        toad.Position = new(5, 3);
        toad.State = UnitState.attack;
        Steps(3);
        Assert.Equal(new(3, 5), CellOf(Toad));
        Step(Cast(6));
        Steps(6);
        Assert.Equal(toad.Position, CellOf(Toad));

        Give(Toad, AuraTags.Hook);
        toad.Position = new(2, 3);
        toad.State = UnitState.idle;
        Steps(6);
        toad.Position = new(5, 3);
        Step();
        Assert.Equal("Stun", MoveOf(Toad));
        Steps(8);
        Assert.Equal(toad.Position, CellOf(Toad));
        Assert.Equal("Idle", MoveOf(Toad));

        Give(Toad, AuraTags.Steadfastness);
        Steps(3);
        toad.Position = new(3, 3);
        toad.State = UnitState.push;
        Steps(6);
        Assert.Equal(new(5, 3), CellOf(Toad));
    }

    [Fact]
    public void A_walk_that_had_to_wait_for_an_attack_is_not_made_up_for_backwards()
    {
        var toad = Entity(Toad);
        toad.State = UnitState.attack;
        toad.Speed = 2.5f;
        Step(Cast(9));
        foreach (int x in new[] { 4, 3 })
        {
            toad.Position = new(x, 3);
            toad.State = UnitState.walk;
            Steps(4);
        }
        toad.State = UnitState.idle;
        Steps(15);
        Assert.Equal(new Vector2(3, 3), CellOf(Toad));
        Assert.Equal("Idle", MoveOf(Toad));
    }

    [Fact]
    public void The_fallen_stay_down_whatever_follows_and_leave_with_the_round()
    {
        var deaths = Heard<BattleUnitDiedSignal>();
        // One unit dies before it has raised its arm. The other is missing after a jump forward, with full health.
        Step(
            new()
            {
                uid = "late",
                visualId = "melee",
                ownerId = Imp,
                targetId = Toad,
                remainCastUpdates = 12,
            }
        );
        Entity(Imp).State = UnitState.die;
        Step(fire: Fire(new() { Damage = Entity(Imp).Health }));
        _field.Remove(Entity(Toad));
        Model.RefreshCurrentStates(Snapshot());
        Steps(12);
        Bus.RaiseEvent(new RoundEndSignal());
        Bus.RaiseEvent(new BattleEndSignal(false));
        _status = BattleStatus.WaitingForOpponent;
        Steps(15);
        Assert.Equal([Imp, Toad], deaths.Select(death => death.BattleUnit.Uid));
        Assert.Equal("Gone", MoveOf(Imp));
        Assert.Equal("Gone", MoveOf(Toad));
        Assert.Equal(
            14,
            SceneObject.FindActiveComponents<BattleUnitIndicators>().Count(panel => panel.IsActiveAndEnabled)
        );

        Bus.RaiseEvent(new TransitToNewRoundCompleteSignal());
        _pair.Step();
        Assert.Equal(14, _sparring.Units.Count());
    }

    [Fact]
    public void One_who_would_fall_off_the_field_turns_first()
    {
        Entity(Imp).Position = new(10, 0);
        Model.RefreshCurrentStates(Snapshot());
        Unit(Imp).ChangeRotation(new(0, 180, 0));
        Step(fire: Fire(new() { Damage = Entity(Imp).Health }));
        Steps(4);
        var behind = Unit(Imp).Position - Unit(Imp).BodyNode.Forward * 1.4f;
        Assert.False(_sparring.Get<WorldGrid>().IsCellOutOfMap(behind));
    }

    [Fact]
    public void A_body_serves_one_fighter_after_another_even_within_a_frame()
    {
        _status = BattleStatus.WaitingForOpponent;
        Step();
        var imp = Entity(Imp);
        var first = Unit(Imp);
        foreach (string look in new[] { "cobble", "no_such_look", Toad, Imp })
        {
            _field.Remove(imp);
            Model.Update(Snapshot());
            imp.VisualId = look;
            _field.Add(imp);
            Model.Update(Snapshot());
        }
        Steps(5);
        Assert.False(first.RootObject.IsAlive);
        Assert.Equal(first.BodyNode, Unit(Imp).BodyNode);
        Assert.Equal("Idle", MoveOf(Imp));
        Assert.Single(first.BodyNode.Object.GetComponentsInChildren<ModelAudioData>());
        Assert.Contains(first.BodyNode.Object.GetComponentsInChildren<Renderer>(), part => part.IsActiveAndEnabled);
        Assert.Equal(
            16,
            SceneObject.FindActiveComponents<BattleUnitIndicators>().Count(panel => panel.IsActiveAndEnabled)
        );
        Assert.DoesNotContain(_pair.Log, line => line.Contains("UnitsInBattle"));
    }

    [Fact]
    public void Each_has_services_of_his_own_and_only_the_players_side_are_friends()
    {
        _field.Add(
            new()
            {
                Id = "ally",
                Type = "battle_tower",
                VisualId = Toad,
                TeamId = 7,
                TeamSide = BattleTeamEnum.TEAM_ONE,
                Position = new(2.5f, 3.5f),
            }
        );
        Steps(3);
        var units = _sparring.Get<UnitsInBattle>();
        Assert.Equal(TeamAttitude.Friendly, Unit("ally").Team);
        Assert.Equal(TeamAttitude.Enemy, Unit(Imp).Team);
        Assert.Equal(8, units.FriendlyUnitsCount.Value);
        Assert.True(units.IsCellBusyByAlly(new(2, 4)));
        Assert.False(units.IsCellBusyByAlly(new(6, 3)));
        Assert.NotSame(
            Unit(Imp).RootObject.Container.Resolve<UnitMessenger>(),
            Unit(Toad).RootObject.Container.Resolve<UnitMessenger>()
        );
    }

    [Fact]
    public void An_enemy_who_sneaks_is_not_seen()
    {
        bool IsSeen() => Unit(Imp).BodyNode.Object.GetComponentsInChildren<MeshRenderer>().Any(part => part.Enabled);
        Give(Imp, AuraTags.Stealth);
        Step();
        Unit(Imp).ShowEntity(isServiceShow: true);
        Assert.False(IsSeen());
        Give(Imp);
        Step();
        Assert.True(IsSeen());
    }

    [Fact]
    public void Effects_keep_their_like_out_and_end_with_their_time_or_his_life()
    {
        var imp = Unit(Imp);
        var toad = Unit(Toad);
        UnitEffect[] effects =
        [
            new StunEffect(0.2f, toad),
            new StunEffect(9, imp),
            new PeriodicDamageEffect(1, 1, toad, 9),
            new PeriodicDamageEffect(1, 1, imp, 9),
        ];
        Assert.Equal([true, false, true, true], effects.Select(imp.AddEffect));
        var aggregator = imp.RootObject.Container.Resolve<BattleUnitEffectAggregator>();
        Steps(3);
        Assert.Equal(effects[2..], aggregator.GetEffects<UnitEffect>());
        Step(fire: Fire(new() { Damage = Entity(Imp).Health }));
        Assert.False(aggregator.HasAny<UnitEffect>());
    }

    [Fact]
    public void Effects_whose_time_is_up_together_end_in_the_same_frame()
    {
        var imp = Unit(Imp);
        imp.AddEffect(new StunEffect(0.2f, imp));
        imp.AddEffect(new PeriodicDamageEffect(1, 1, imp, 0.2f));
        var effects = imp.RootObject.Container.Resolve<BattleUnitEffectAggregator>();
        _pair.WaitUntil(() => !effects.HasAny<StunEffect>(), "the end of the stun");
        Assert.False(effects.HasAny<UnitEffect>());
    }
}
