/*
 * Feeds handmade server snapshots to the client and checks what it shows for them: signals, damage
 * numbers, health bars, aura icons, sounds, animations and effects. Tests change the entities or
 * the status of the fixture and call PlaySnapshot, optionally with a cast, a hit or both, and then
 * read the scene. A cast is repeated with fewer remaining steps from one snapshot to the next, and
 * a later hit refers to it by its uid. Most checks look at the imp, the usual target of the
 * toadstool's attacks. The entities persist between snapshots, so a change holds until the test
 * undoes it.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.App;
using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.UI;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Presentation;
using Korvo.Remote;
using Korvo.Settings.Content;
using Korvo.Workshop;

/// <summary>How the client shows the casts and hits of the server's snapshots.</summary>
public sealed class AttackTests : ScriptedBattleFixture
{
    /// <summary>
    /// Resolved anew on each access from the container of the imp, so the numbers and icons read
    /// through it are the imp's alone.
    /// </summary>
    BattleUnitIndicators Panel =>
        (BattleUnitIndicators)GetUnit(Imp).RootObject.Container.Resolve<IBattleUnitUIPresenter>();

    /// <summary>
    /// The texts of the numbers now shown over the imp, joined by spaces. It is empty when there
    /// are none.
    /// </summary>
    string Numbers =>
        string.Join(
            ' ',
            Panel
                .Object.GetComponentsInChildren<FloatingNumber>()
                .Select(number => number.Object.GetComponentInChildren<Label>().Text)
        );

    [Fact]
    public void A_cast_is_announced_once_and_remembered_unlike_a_hit_without_a_cast()
    {
        // Recording has to begin before the first snapshot, or the announcement of the cast would
        // be missed.
        var casts = RecordSignals<AddCastSignal>();
        var fires = RecordSignals<UpdateFireSignal>();
        var attacks = _battle.GetService<AttacksModel>();

        PlaySnapshot(CreateCast(remainingSteps: 4));
        var cast = CreateCast(remainingSteps: 3);
        PlaySnapshot(cast);
        // The remaining time follows the latest snapshot, although the cast was announced with
        // four steps.
        Assert.Equal(3, attacks.GetAttack(cast.uid).RemainCastTime.Value);
        // A snapshot without the cast means that casting is over. The attack stays in the model,
        // so that the hit can still be matched with it.
        PlaySnapshot();
        Assert.True(attacks.GetAttack(cast.uid).IsCasted);
        PlaySnapshot(fire: CreateHit(new() { Damage = 5 }, cast));
        // Two snapshots of the cast and one hit give a single announcement, because they share a
        // uid.
        Assert.Single(casts);
        Assert.Single(fires);

        // A spell is a hit without a cast. This one finds nobody on its cell.
        PlaySnapshot(
            fire: new()
            {
                uid = "spell",
                pos = new(2, 2),
                targetId = "nobody",
                dmgs = [new() { Damage = 9 }],
            }
        );
        // The spell has no earlier cast, so the hit itself announces it, as the second signal. It
        // is not kept in the model, and with no target found, its effect ends at the cell from the
        // snapshot.
        var spell = casts[1].AttackContainer;
        Assert.True(spell.IsSpell);
        Assert.Null(spell.AttackData.DamageEffects);
        Assert.Equal(2, fires.Count);
        Assert.Null(attacks.GetAttack("spell"));
        Assert.Empty(spell.AttackData.TargetsAttackInfo);
        Assert.Equal(
            _battle.GetService<WorldGrid>().GetCellWorldPosition(new Vector2(2, 2)),
            spell.AttackData.EffectPositionEnd
        );
    }

    [Fact]
    public void Each_hit_is_shown_only_once_even_if_reported_repeatedly()
    {
        var shown = RecordSignals<UnitReceiveDamageSignal>();

        // A single attack, which hits twice.
        PlaySnapshot(CreateCast(remainingSteps: 2));
        var attack = CreateCast(remainingSteps: 1);
        // The first hit arrives together with the last step of the cast, and the second one in a
        // later snapshot. Both have the uid of the same attack, so the client must not treat the
        // second as a repetition.
        PlaySnapshot(attack, CreateHit(new() { Damage = 10 }, attack));
        PlaySnapshot(fire: CreateHit(new() { Damage = 15 }, attack));
        Assert.Equal([10, 15], shown.Select(signal => signal.AttackInfo.Damage));

        // An effect reports the first hit again.
        GetUnit(Imp).TakeDamage(shown[0].AttackInfo);
        Assert.Equal([10, 15], shown.Select(signal => signal.AttackInfo.Damage));
    }

    [Fact]
    public void The_force_of_a_side_counts_health_in_single_precision()
    {
        var imp = GetUnit(Imp);
        // This is 2^24 + 1, the first whole number that single precision cannot hold. It rounds to
        // 16,777,216, whereas a sum in integers or doubles would keep the last 1.
        imp.Health.Value = 16_777_217;
        Assert.Equal(16_777_216, ArmyForceCalculator.CalcUnitForce(imp));
    }

    [Fact]
    public void A_number_that_has_just_ended_takes_no_space()
    {
        var canvas = SceneObject.FindActiveComponents<BattleUiLinks>().Single().Transform;
        var first = ShowNumber();
        var position = first.Object.Rect.AnchoredPosition;
        var area = first.GetCoveredArea(canvas);

        // In the pool, the number happens to be in the same place.
        first.ReturnToPool();
        // Moves the pooled number by the difference between its old and its present area, so that
        // it covers the same space as when it was visible. If it still counted as occupying space,
        // the next number would have to move aside and the final comparison would fail.
        first.Object.Rect.AnchoredPosition += area.Min - first.GetCoveredArea(canvas).Min;

        Assert.Equal(position, ShowNumber().Object.Rect.AnchoredPosition);

        FloatingNumber ShowNumber()
        {
            // A single frame, so the position is read right after the number appears.
            PlaySnapshot(fire: CreateHit(new() { Heal = 25 }), frames: 1);
            return Panel.Object.GetComponentInChildren<FloatingNumber>();
        }
    }

    [Fact]
    public void Hits_of_the_same_kind_add_up_in_one_number_that_later_disappears()
    {
        (BattleAttackTarget[] Hits, string First, string Later)[] cases =
        [
            ([new() { Damage = 10 }, new() { Damage = 15 }, new() { Damage = 20 }], "-10", "-45"),
            (
                [new() { Damage = 10 }, new() { DamageMagic = 7 }, new() { Damage = 30, IsCrit = true }],
                "-10 -7 -30",
                "-10 -7 -30"
            ),
            (
                [new() { IsDodge = true }, new() { IsDodge = true }, new() { Damage = 3 }],
                "<color=#FFD056>Miss</color>",
                "-3"
            ),
            ([new() { Heal = 25 }, new(), new()], "+25", "+25"),
        ];
        // The first text is expected right after the three hits, the later one four snapshots on.
        // Hits of one kind are merged with a delay: 10 + 15 + 20 first reads -10, then -45.
        // Physical, magic and critical damage stay apart as three numbers. A miss gives way to
        // real damage, and empty hits add nothing to a heal.
        foreach (var (hits, first, later) in cases)
        {
            foreach (var hit in hits)
                PlaySnapshot(fire: CreateHit(hit), frames: 2);
            Assert.Equal(first, Numbers);
            // Numbers shown at the same time must not lie on top of each other.
            Assert.Distinct(
                Panel
                    .Object.GetComponentsInChildren<FloatingNumber>()
                    .Select(number => number.Object.Rect.AnchoredPosition)
            );
            PlaySnapshots(4);
            Assert.Equal(later, Numbers);
            // The cases share one imp, so the numbers of this case must be gone before the next
            // one begins.
            PlaySnapshots(12);
            Assert.Equal("", Numbers);
        }
    }

    [Fact]
    public void The_health_bar_slides_after_light_hits_and_jumps_after_heavy_ones_even_without_numbers()
    {
        // The bars must move even when the numbers are turned off; the check for empty numbers
        // below confirms that the setting is in force.
        _pair.GetService<ClientSettingsController>().ChangeSetting(ClientSettingType.HideDamage, true);
        float GetFill(string part) =>
            Panel.Object.FindDescendant("health").FindDescendant(part).GetComponent<Image>().FillAmount;
        float GetHealthBar() => GetFill("filler");
        float GetLossBar() => GetFill("lost"); // Behind the health bar, so it is only visible where it is longer.
        // The expected fill, from 0 to 1, comes from the server's entity and not from the client.
        // The cast prevents an integer division, which would give 0 for any wounded unit.
        float GetHealth() => (float)FindEntity(Imp).Health / FindEntity(Imp).HealthMax;

        // After a light hit, the health bar is still sliding.
        PlaySnapshot(fire: CreateHit(new() { Damage = 5 }));
        // While sliding, the bar lies strictly between the new health and full. The bar behind it
        // is already at the new value.
        Assert.InRange(GetHealthBar(), GetHealth() + 0.001f, 0.999f);
        Assert.Equal(GetHealth(), GetLossBar());

        // After a heavy hit, the health bar jumps. The bar behind it shows the loss for a moment.
        float healthBefore = GetHealth();
        // The previous fill was saved beforehand, because GetHealth gives the reduced value once
        // the hit has been played.
        PlaySnapshot(fire: CreateHit(new() { Damage = 100 }));
        Assert.Equal(GetHealth(), GetHealthBar());
        Assert.Equal(healthBefore, GetLossBar());
        Assert.Equal("", Numbers);
        PlaySnapshots(6);
        Assert.Equal(GetHealth(), GetLossBar());
    }

    StateIcon[] AuraIcons => Panel.Object.GetComponentsInChildren<StateIcon>();

    /// <summary>Gives the imp an aura with an icon.</summary>
    BattleEntityAura AddAuraWithIcon()
    {
        const string look = "shielded";
        // The icon is found through the client's configuration: the VisualId of the aura must
        // equal the Id of an entry there. Without this entry the aura would have no icon.
        _pair
            .GetService<SpecialReactiveProperty<ClientConfigs>>()
            .Value.AurasConfig.Auras.Add(new() { Id = look, Icon = new("shield") });
        var aura = new BattleEntityAura { Id = "1", VisualId = look };
        // Replaces all auras of the imp. A test that needs further ones has to set the list again
        // afterwards.
        FindEntity(Imp).Auras = [aura];
        return aura;
    }

    /// <summary>
    /// The part that was spent when the icon appeared is always filled. The rest of the ring shows how much of the
    /// whole aura is spent now.
    /// </summary>
    [Theory]
    [InlineData(0, 0.5f, 0.5f)]
    [InlineData(0.2f, 0.5f, 0.2f + 0.5f * (1 - 0.2f))]
    [InlineData(0.2f, 1, 1)]
    public void The_ring_around_an_aura_icon_fills_until_the_aura_ends(
        float spentWhenIconAppears,
        float spentNow,
        float filledRing
    )
    {
        var aura = AddAuraWithIcon();
        // LastTime is the share that is left, hence the subtraction. In the second case it goes
        // from 0.8 to 0.5, and the ring is expected at 0.2 + 0.5 × 0.8 = 0.6.
        aura.LastTime = 1 - spentWhenIconAppears;
        // The icon has to appear while the first value still holds, because that value fixes the
        // part that is always filled.
        PlaySnapshots(6);
        aura.LastTime = 1 - spentNow;
        PlaySnapshot();

        var ring = Assert.Single(AuraIcons).Object.FindDescendant("spent").GetComponent<Image>();
        Assert.Equal(filledRing, ring.FillAmount, 0.001f);
    }

    [Fact]
    public void An_aura_shows_its_icon_until_it_ends()
    {
        AddAuraWithIcon();
        PlaySnapshots(6);
        Assert.NotNull(Assert.Single(AuraIcons).Object.FindDescendant("icon").GetComponent<Image>().Sprite);

        FindEntity(Imp).Auras = [];
        PlaySnapshot();
        Assert.Empty(AuraIcons);
        // The client may log an error and carry on, which the checks above would not notice. This
        // turns such errors into a failure.
        PlaySession.ThrowOnLoggedErrors(_pair);
    }

    [Fact]
    public void An_aura_that_the_client_does_not_know_has_no_icon_and_causes_no_error()
    {
        var unknownAura = new BattleEntityAura { Id = "2", VisualId = "unknown" };
        FindEntity(Imp).Auras = [unknownAura];
        PlaySnapshots(6);
        Assert.Empty(AuraIcons);

        var knownAura = AddAuraWithIcon();
        // AddAuraWithIcon has just removed the unknown aura, so both are set here. The unknown one
        // must not keep the known one from getting its icon.
        FindEntity(Imp).Auras = [knownAura, unknownAura];
        PlaySnapshots(6);
        Assert.Single(AuraIcons);
        PlaySession.ThrowOnLoggedErrors(_pair);
    }

    [Theory]
    [InlineData(BattleStatus.Update, false)] // Nobody's level is shown during the fight.
    [InlineData(BattleStatus.WaitingForOpponent, true)]
    public void A_protected_fighter_shows_a_badge_instead_of_his_level(BattleStatus status, bool isLevelShownLater)
    {
        var badge = Panel.Object.FindDescendant("protected");
        var level = Panel.Object.FindDescendant("level");
        _status = status;
        FindEntity(Imp).Auras =
        [
            new()
            {
                Id = "shelter",
                VisualId = "shelter",
                Tag = AuraTags.AllyProtection,
            },
        ];
        // The badge takes the place of the level in both statuses while the aura lasts.
        PlaySnapshot();
        Assert.True(badge.ActiveSelf);
        Assert.False(level.ActiveSelf);

        FindEntity(Imp).Auras = [];
        PlaySnapshot();
        Assert.False(badge.ActiveSelf);
        // Once the aura is gone, the status alone decides: the level stays hidden during the fight
        // and returns between fights.
        Assert.Equal(isLevelShownLater, level.ActiveSelf);

        _status = BattleStatus.WaitingForOpponent;
        PlaySnapshot();
        Assert.True(level.ActiveSelf); // In any case, it is shown before the next fight.
    }

    [Fact]
    public void A_fighters_level_is_hidden_during_the_fight()
    {
        // The scripted battle is already in its fight at this point, so the level is hidden before
        // any further snapshot.
        var level = Panel.Object.FindDescendant("level");
        Assert.False(level.ActiveSelf);

        _status = BattleStatus.WaitingForOpponent;
        PlaySnapshot();
        Assert.True(level.ActiveSelf);
    }

    [Fact]
    public void A_battle_notice_is_shown_with_its_countdown_until_it_ends()
    {
        var snapshot = CreateSnapshot();
        snapshot.Notice = new("battle.time_short", SecondsLeft: 17);
        // The snapshot is passed to the model by hand, since it carries a notice that the next,
        // ordinary one lacks. That absence is what ends the notice.
        Model.Update(snapshot);
        _pair.Step();
        string rule = "battle.time_short".Translate();
        Assert.Contains(rule, Screen.Texts);
        Assert.Contains("17", Screen.Texts);
        PlaySnapshot();
        Assert.DoesNotContain(rule, Screen.Texts);
    }

    [Fact]
    public void An_attack_plays_a_swing_and_then_an_impact_for_the_targets_material()
    {
        var sounds = RecordSignals<PlayAudioGroupSignal>();
        FindEntity(Toad).State = UnitState.attack;
        // The cast counts down from 6 to 1 without any hit being reported. Both sounds must
        // therefore come from the cast alone, the swing first.
        for (int left = 6; left > 0; left--)
            PlaySnapshot(CreateCast(left));
        Assert.Equal(
            [("swing", null), ("impact", "Flesh")],
            sounds.Select(sound => ($"{sound.EventReference}", sound.Parameter?.Label))
        );
        // The impact is heard at the body of the target, not at the attacker.
        Assert.Same(GetUnit(Imp).BodyNode, sounds[1].Transform);
    }

    [Fact]
    public void A_projectile_flies_to_its_target_even_if_the_client_never_received_its_cast()
    {
        FindEntity(Toad).State = UnitState.attack; // On the server, he has just shot.
        var shot = new BattleEntity
        {
            Id = "shot",
            Type = "projectile",
            VisualId = "poison",
            CastId = "never received",
            TargetUnitId = Imp,
            Position = new(6, 7),
        };
        _entities.Add(shot);
        PlaySnapshot();
        // Found once while it is active and then followed, so the distance below is measured for
        // the same effect that started at the shooter.
        var fx = SceneObject
            .FindActiveComponents<ServerProjectileFxBehaviour>()
            .Single(one => one.Stage == FxStage.Active);
        shot.Position = new(6, 5);
        PlaySnapshot();
        // The last position of the projectile is the target's own cell, after one stop on the way.
        shot.Position = FindEntity(Imp).Position;
        PlaySnapshot();
        const float almostThere = 0.7f; // metres
        Assert.InRange(Vector3.Distance(fx.CurrentPosition, GetUnit(Imp).AttackPoint.Position), 0, almostThere);

        // The server removes the projectile in the same snapshot that reports its hit.
        _entities.Remove(shot);
        var hit = CreateHit(new() { Damage = 5 }, shot.CastId, shot.VisualId);
        hit.castUpdates = 5; // The steps of the cast that the client never received.
        PlaySnapshot(fire: hit, frames: 3);
        Assert.Equal("-5", Numbers);
        Assert.Equal("Idle", GetAnimationState(Toad)); // He does not shoot again.
    }

    [Theory]
    [InlineData(0, "range")] // Without a cast, the toadstool shoots at the moment of the hit.
    [InlineData(5, "Idle")] // The toadstool has shot earlier, but the client never received this cast.
    public void A_hit_also_shows_the_shot_unless_it_was_cast_earlier(int castSteps, string animation)
    {
        FindEntity(Toad).State = UnitState.attack;
        var hit = CreateHit(new() { Damage = 5 }, uid: "never received", ability: "poison");
        hit.castUpdates = castSteps;
        // The few frames let both the number and a possible shot begin, so "Idle" really means
        // that no shot was started.
        PlaySnapshot(fire: hit, frames: 3);
        Assert.Equal("-5", Numbers);
        Assert.Equal(animation, GetAnimationState(Toad));
    }

    [Fact]
    public void A_casting_wisp_fades_and_a_coal_imps_flame_shrinks_with_its_health()
    {
        // The alpha channel of the first body part stands for the whole body here.
        float GetAlpha() =>
            GetUnit("wisp").BodyNode.GetComponent<DummyController>().BodyParts[0].SharedMaterial.Surface.Color.W;
        float GetFlameWeight() =>
            GetUnit("coal_imp")
                .BodyNode.Object.GetComponentsInChildren<MeshRenderer>()
                .Single(part => part.HasAnimatedMorphs)
                .GetMorphWeight(0);

        for (int twice = 0; twice < 2; twice++) // the second time, its effect comes from the pool
        {
            // The uid differs between the passes, so the second one is a new cast and not a
            // continuation of the one already known.
            PlaySnapshot(
                new()
                {
                    uid = $"frost{twice}",
                    visualId = "frost",
                    ownerId = "wisp",
                    targetId = Imp,
                    remainCastUpdates = 5,
                }
            );
            PlaySnapshots(2);
            Assert.InRange(GetAlpha(), 0.1f, 0.9f);
            // Enough snapshots for the cast to end, after which the wisp must be fully opaque
            // again. The second pass depends on that.
            PlaySnapshots(6);
            Assert.Equal(1, GetAlpha());
        }

        // With a quarter of its health, the imp has a quarter of its flame.
        Assert.Equal(100, GetFlameWeight());
        // The flame follows the health in the snapshot, not the size of the hit, which is only 1.
        // The tolerance of the check covers the rounding of the division.
        FindEntity("coal_imp").Health /= 4;
        PlaySnapshot(
            fire: new()
            {
                uid = "tick",
                spellVisualId = "thorns",
                targetId = "coal_imp",
                dmgs = [new() { Target = "coal_imp", Damage = 1 }],
            }
        );
        Assert.Equal(100 / 4, GetFlameWeight(), 1f);
    }

    [Fact]
    public void Every_ability_loads_its_effects_and_returns_them_to_their_pools()
    {
        // Takes each ability through its whole course: cast, projectile if it has one, movement,
        // removal and hit. Its id also serves as the uid, which keeps the casts apart in the
        // model.
        foreach (var ability in BuiltContent.ClientConfigs.AbilitiesConfig.Abilities)
        {
            PlaySnapshot(
                new()
                {
                    uid = ability.Id,
                    visualId = ability.Id,
                    ownerId = Toad,
                    targetId = Imp,
                    remainCastUpdates = 2,
                }
            );
            var shot = new BattleEntity
            {
                Id = "shot",
                Type = "projectile",
                VisualId = ability.Id,
                CastId = ability.Id,
                Position = new(5, 3),
            };
            if (ability.ProjectileFX != null)
                _entities.Add(shot);
            PlaySnapshot();
            shot.Position = new(6, 3);
            PlaySnapshot();
            // Does nothing for an ability without a projectile, whose shot was never added.
            _entities.Remove(shot);
            PlaySnapshot(fire: CreateHit(new() { Damage = 1 }, ability.Id, ability.Id));
        }
        // Gives the effects of the last abilities time to finish, since they are checked only
        // after the loop.
        PlaySnapshots(20);

        // All effects are idle in the pools, and none has stayed on a unit.
        var root = _battle.GetService<VfxManager>().FXRoot.Object;
        Assert.All(root.GetComponentsInChildren<BaseFxBehaviour>(), fx => Assert.Equal(FxStage.Finished, fx.Stage));
        // Active effects that are not below the root of the pools would still hang on a unit or in
        // the scene, so none may remain.
        Assert.Empty(
            SceneObject.FindActiveComponents<BaseFxBehaviour>().Except(root.GetComponentsInChildren<BaseFxBehaviour>())
        );
        Assert.Null(SceneObject.Find("ProjectileEntity"));
        PlaySession.ThrowOnLoggedErrors(_pair);
    }
}
