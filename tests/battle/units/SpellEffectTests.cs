/*
 * Plays scripted fights and checks that effects of auras, spells and attacks start, end and deal
 * damage exactly as often as they should. Effects and bodies are pooled, so many tests first make
 * the pool hand out a used object and then look for traces of its former owner. Most tests edit
 * the entities and play snapshots, while some raise signals or drive a weapon directly to get an
 * order of events that is hard to script. GetRunning is the usual way to see which effects are
 * visible.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Weapon;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Presentation;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Workshop;

/// <summary>Spells and auras in a fight. Each effect serves only one of them, and each hit counts once.</summary>
public sealed class SpellEffectTests : ScriptedBattleFixture
{
    /// <summary>
    /// Finished effects can stay in the scene, so the name alone is not enough. The "or" belongs to
    /// the pattern of the stage, so the name and the activity are required in both stages.
    /// </summary>
    static BaseFxBehaviour[] GetRunning(string effect) =>
        Array.FindAll(
            SceneObject.FindActiveComponents<BaseFxBehaviour>(),
            fx => fx.Name == effect && fx.Stage is FxStage.Spawn or FxStage.Active && fx.Object.ActiveInHierarchy
        );

    /// <summary>
    /// Tests may change what this returns, but have to do so before the aura starts.
    /// </summary>
    AuraConfig GetAuraConfig(string aura) =>
        _pair.GetService<SpecialReactiveProperty<ClientConfigs>>().Value.AurasConfig.GetConfig(aura);

    /// <summary>
    /// The id tells two auras of the same look apart, which matters when one ends while the other
    /// goes on.
    /// </summary>
    static BattleEntityAura CreateAura(string look, string id = "1") =>
        new()
        {
            Id = id,
            VisualId = look,
            LastTime = 1,
        };

    [Fact]
    public void An_ending_aura_does_not_stop_an_effect_that_another_aura_reuses()
    {
        FindEntity(Imp).Auras = [CreateAura("ward", id: "1")];
        PlaySnapshots(3);

        // An effect can return to its pool before its aura ends. The next aura then gets the same effect.
        Assert.Single(GetRunning("fx_warded")).ForceStop();
        FindEntity(Toad).Auras = [CreateAura("ward", id: "2")];
        PlaySnapshots(3);

        // The imp's aura ends after its former effect has passed to the toadstool. If the aura
        // still held on to that effect, it would switch off the wrong one.
        FindEntity(Imp).Auras = [];
        PlaySnapshots(5);
        var effect = Assert.Single(GetRunning("fx_warded"));
        Assert.True(effect.Transform.IsChildOf(GetUnit(Toad).BodyNode));

        FindEntity(Toad).Auras = [];
        PlaySnapshots(5);
        Assert.Empty(GetRunning("fx_warded"));
    }

    [Fact]
    public void An_aura_that_is_over_before_its_effect_has_loaded_shows_nothing()
    {
        // The imp's aura ends at once, unlike that of the toadstool.
        Bus.RaiseEvent(new UnitAuraStartSignal(new() { Id = "rekindle", TargetUid = Imp }));
        Bus.RaiseEvent(new UnitAuraStartSignal(new() { Id = "rekindle", TargetUid = Toad }));
        // No frame passes between these signals, so the effect cannot have appeared yet. The stop
        // names the imp, so the toadstool's aura with the same id has to survive.
        Bus.RaiseEvent(new AuraStopSignal("rekindle", Imp));
        PlaySnapshots(5);

        var effect = Assert.Single(GetRunning("fx_rekindled"));
        Assert.True(effect.Transform.IsChildOf(GetUnit(Toad).BodyNode));
    }

    /// <summary>
    /// The flag is set first, while the unit can still be found. The 25 frames afterwards give the
    /// body time to return to the pool.
    /// </summary>
    void RemoveFromField(string unit)
    {
        GetUnit(unit).IsCanRemoveUnit = true; // Otherwise, the body would stay until the round is over.
        _entities.Remove(FindEntity(unit));
        PlaySnapshots(5);
    }

    [Fact]
    public void An_aura_of_a_unit_that_still_loads_also_leaves_with_it()
    {
        // Usually, the effect is attached to a point of the model.
        FindEntity(Imp).Auras = [CreateAura("ward")];
        PlaySnapshots(3);
        // Remembered in order to prove later that the next units really get this same body.
        var body = GetUnit(Imp).BodyNode;
        Assert.NotEqual(body, Assert.Single(GetRunning("fx_warded")).Transform.Parent);
        RemoveFromField(Imp);

        // The hero gets the imp's body from the pool. Nobody else has his epic gear, so his model has to load.
        var hero = Json.Copy(_entities.Find(entity => !entity.IsMonster));
        hero.Id = "hero";
        hero.Auras = [CreateAura("ward")];
        hero.VisualItemsData[0].Rarity = Rarity.Epic;
        _entities.Add(hero);
        PlaySnapshots(3);
        // A precondition of the test: with another body, the checks that follow would prove
        // nothing about reuse.
        Assert.Equal(body, GetUnit("hero").BodyNode);
        Assert.Equal(body, Assert.Single(GetRunning("fx_warded")).Transform.Parent); // His model had no points yet.
        PlaySession.ThrowOnLoggedErrors(_pair);

        RemoveFromField("hero");

        // The next unit gets the same body. It has no aura, so it must not show the old one.
        var next = Json.Copy(hero);
        // The copy also contains the hero's ward, so the auras are emptied before the unit enters
        // the field.
        next.Id = "next";
        next.Auras = [];
        _entities.Add(next);
        PlaySnapshots(5);
        Assert.Equal(body, GetUnit("next").BodyNode);
        Assert.Empty(GetRunning("fx_warded"));
    }

    [Fact]
    public void An_aura_reuses_the_effect_started_by_its_ability()
    {
        // The aura is told to show the same effect as the ability and to take over the one already
        // running.
        var bless = GetAuraConfig("bless");
        bless.FXs = [new("fx_blessed")];
        bless.FXSetFromAbility = true;

        // An ability shows the effect before the imp gets the aura.
        var effectOfAbility = new FxInputData
        {
            AddressableReference = new("fx_blessed"),
            CasterUid = Imp,
            TargetUids = [Imp],
        };
        Bus.RaiseEvent(new PlayEffectSignal(effectOfAbility));
        PlaySnapshots(3);
        var effect = Assert.Single(GetRunning("fx_blessed"));

        FindEntity(Imp).Auras = [CreateAura("bless")];
        PlaySnapshots(3);
        Assert.Equal([effect], GetRunning("fx_blessed")); // There is no second one.

        // The end of the aura must also end the effect, although it was the ability that started
        // it.
        FindEntity(Imp).Auras = [];
        PlaySnapshots(5);
        Assert.Empty(GetRunning("fx_blessed"));
    }

    [Fact]
    public void A_players_spell_is_shown_before_it_hits_and_deals_damage_once()
    {
        // Recording starts before the cast, so damage shown too early would be noticed as well.
        var shown = RecordSignals<UnitReceiveDamageSignal>();
        PlaySnapshots(3);
        Bus.RaiseEvent(
            new SpellCastedSignal(
                "spell_bomb_01",
                "",
                new(6, 3),
                SlotIndex: 0,
                SpellRadius: 2,
                "cast",
                ApproximateTime: 1
            )
        );
        _pair.WaitUntil(() => GetRunning("fx_spell_bomb").Length == 1, "the bomb");
        var bomb = GetRunning("fx_spell_bomb")[0];
        // The bomb has to appear at the centre of the target cell, where the imp stands.
        Assert.Equal(
            0,
            Vector3.Distance(
                _battle.GetService<WorldGrid>().GetCellWorldPosition(new Vector2(6, 3)),
                bomb.Transform.Position
            ),
            0.01f
        );

        // The uid "cast" is the one in the signal above. It ties the hit to the bomb already
        // shown, so no second bomb may appear.
        var fire = CreateHit(new() { DamageMagic = 40 }, "cast", "spell_bomb_01");
        fire.ownerId = "";
        fire.pos = new(6, 3);
        fire.scale = 2;
        PlaySnapshot(fire: fire);
        // These 50 frames without a hit would reveal damage that is dealt again when the effect
        // ends.
        PlaySnapshots(10);
        Assert.Equal(
            [(40, DmgType.Magic)],
            shown.Select(signal => (signal.AttackInfo.Damage, signal.AttackInfo.DamageType))
        );
        Assert.Equal(
            bomb,
            Assert.Single(
                SceneObject.FindActiveComponents<BaseFxBehaviour>(),
                fx => fx.Name == "fx_spell_bomb" && fx.Stage != FxStage.Finished
            )
        );

        // A spell of the opponent is only known when it lands, so its fall is not shown.
        fire.uid = "other";
        // The same object is sent again under another uid. Only the signals are compared, so the
        // imp's health is not lowered for this hit.
        fire.dmgs[0].DamageMagic = 30;
        PlaySnapshot(fire: fire);
        PlaySnapshots(3);
        Assert.Equal([40, 30], shown.Select(signal => signal.AttackInfo.Damage));
        // The explosion may run, but its child "bomb", the falling part, has to be hidden.
        Assert.DoesNotContain(GetRunning("fx_spell_bomb"), fx => fx.Object.FindDescendant("bomb").ActiveSelf);
        PlaySession.ThrowOnLoggedErrors(_pair);
    }

    [Fact]
    public void A_leaping_effect_continues_from_the_target_it_has_hit()
    {
        PlaySnapshots(3);
        // The hit on the imp comes first and the wisp is appended. The order of the targets is the
        // order of the leaps.
        var fire = CreateHit(new() { Damage = 5 }, "leap", "perk_leaping_flame");
        fire.dmgs = [.. fire.dmgs, new() { Target = "wisp", Damage = 4 }];
        // Two frames are enough to start the effects and too few for them to finish.
        PlaySnapshot(fire: fire, frames: 2);

        // The flame leaps from the toadstool to the imp, and from there to the wisp.
        var effects = SceneObject.FindActiveComponents<ChainLighningFxBehaviour>();
        Assert.Equal(2, effects.Length);
        Assert.Contains(effects, fx => StartsAt(fx, Toad));
        Assert.Contains(effects, fx => StartsAt(fx, Imp));

        // Effects that are no longer active are not found, so this also passes if none is left.
        PlaySnapshots(10);
        Assert.All(
            SceneObject.FindActiveComponents<ChainLighningFxBehaviour>(),
            fx => Assert.Equal(FxStage.Finished, fx.Stage)
        );

        bool StartsAt(BaseFxBehaviour fx, string unit) =>
            Vector3.Distance(GetUnit(unit).AttackPoint.Position, fx.Transform.Position) < 0.1f;
    }

    [Fact]
    public void An_effect_on_its_way_still_hits_when_its_attacker_has_left()
    {
        var shown = RecordSignals<UnitReceiveDamageSignal>();
        var casts = RecordSignals<AddCastSignal>();
        // The cast is played to obtain its container from the signal. The toadstool is then
        // halted, so that its own animation does not fire and the test alone drives the weapon.
        PlaySnapshot(CreateCast(remainingSteps: 12));
        GetUnit(Toad).Halt(isSetIdle: true);
        var attack = casts[0].AttackContainer;
        attack.AttackData.DamageEffects = [new("fx_spell_bomb")];
        attack.AddFire(CreateHit(new() { Damage = 7 }));

        var weapon = GetUnit(Toad).BodyNode.GetComponent<UnitWeapon>();
        weapon.StartCast(attack);
        weapon.Fire();
        _pair.WaitUntil(() => GetRunning("fx_spell_bomb").Length == 1, "the effect");
        // Stands for the attacker leaving while the effect is still on its way. The damage has to
        // arrive nonetheless, and once.
        weapon.Dispose();
        PlaySnapshots(20);
        Assert.Equal([7], shown.Select(signal => signal.AttackInfo.Damage));
    }

    [Fact]
    public void An_attack_that_never_begins_does_not_repeat_the_effects_of_the_last_one()
    {
        // Its effects are shown by the weapon, instead of together with the damage.
        _pair
            .GetService<SpecialReactiveProperty<ClientConfigs>>()
            .Value.AbilitiesConfig.GetConfig("melee_heavy")
            .DontShowFxIfNoDamage = false;
        var attack = CreateCast(remainingSteps: 2, "melee_heavy");
        // The cast and its hit come in one snapshot. The hit takes its uid and ability from the
        // cast, which makes it belong to that attack.
        PlaySnapshot(attack, CreateHit(new() { Damage = 1 }, attack));
        Assert.NotEmpty(GetRunning("fx_quake"));
        // The old effects have to be gone, so that any quake found later can only come from the
        // second attack.
        _pair.WaitUntil(() => GetRunning("fx_quake").Length == 0, "the end of the effects");

        // The toadstool is stopped before it raises its arm.
        var next = CreateCast(remainingSteps: 12, "melee_heavy");
        next.uid = "next";
        PlaySnapshot(next);
        GetUnit(Toad).Halt(isSetIdle: true);
        // Covers the 12 steps of the cast. It looks after each of them, because a short effect
        // could come and go unseen before a single check at the end.
        for (int step = 0; step < 12; step++)
        {
            PlaySnapshot();
            Assert.Empty(GetRunning("fx_quake"));
        }
    }

    [Fact]
    public void A_thrown_knife_reappears_in_the_hand()
    {
        var hero = _entities.Find(entity => entity.VisualId == "hero_8");
        // Fetched before the throw, so that the same object can be checked while the knife flies
        // and after it.
        var knife = GetUnit(hero.Id)
            .BodyNode.GetComponent<ParentModelData>()
            .GetPoint(BindPointNames.RightHandWeapon)
            .Object;
        hero.Position = new(3, 3);
        hero.State = UnitState.attack;
        Model.RefreshCurrentStates(CreateSnapshot());
        // Plays the cast with 5, 4, 3 and 2 steps remaining, and leaves the release to the
        // projectile below.
        for (int left = 5; left > 1; left--)
            PlaySnapshot(
                new()
                {
                    uid = "throw",
                    visualId = "perk_lucky_throw",
                    ownerId = hero.Id,
                    targetId = Imp,
                    castUpdates = 6,
                    remainCastUpdates = left,
                }
            );
        // The CastId equals the uid of the cast above, which links the projectile to the throw.
        var shot = new BattleEntity
        {
            Id = "shot",
            Type = "projectile",
            VisualId = "perk_lucky_throw",
            CastId = "throw",
            TargetUnitId = Imp,
        };
        shot.Position = hero.Position;
        _entities.Add(shot);
        PlaySnapshots(2);
        Assert.False(knife.ActiveSelf); // It is flying.

        // The projectile reaches the imp's cell and stays for two snapshots before it is removed.
        shot.Position = new(6, 3);
        hero.State = UnitState.idle; // he becomes idle before his animation has ended
        PlaySnapshots(2);
        _entities.Remove(shot);
        PlaySnapshots(8);
        Assert.True(knife.ActiveSelf);
    }

    [Fact]
    public void Temporary_lights_and_materials_on_a_fighter_are_reset_afterwards()
    {
        var body = GetUnit(Imp).BodyNode;
        var shading = GetUnit(Imp).BodyNode.GetComponent<UnitBaseShaderHelper>();
        var part = body.GetComponent<DummyController>().BodyParts[0];
        Color GetRimColor() => part.SharedMaterial.GetColor("_RimLightColor");
        float IsLit() => part.SharedMaterial.GetFloat("_UseRimLight"); // 0 or 1
        // Both are read before any change, as they are what has to be restored in the end.
        var colorBefore = GetRimColor();
        var materialsBefore = part.SharedMaterials;

        // The second light starts before the first one has ended.
        Light("FF0000", seconds: 0.2f);
        // A snapshot lasts 0.1 seconds. The first light takes 0.1 + 0.2 + 0.1 = 0.4, so after two
        // snapshots it is fully on and not yet over.
        PlaySnapshots(2);
        Assert.Equal(Color.Parse("FF0000"), GetRimColor());
        Assert.Equal(1, IsLit());
        Light("0000FF", seconds: 0.1f);
        PlaySnapshots(2);
        Assert.Equal(Color.Parse("0000FF"), GetRimColor());
        // The second light takes 0.3 seconds and is over by now. The colour must be the one from
        // before both lights; red would mean that the second had saved the first one's colour as
        // the original.
        PlaySnapshots(4);
        Assert.Equal(colorBefore, GetRimColor());
        Assert.Equal(0, IsLit());

        var changer = part.Object.GetOrAddComponent<MaterialChanger>();
        // Two materials are set but removed only once, so the removal must lead back to the
        // originals and not to "ice".
        changer.SetMaterial(new("ice"));
        changer.SetMaterial(new("gold"));
        Assert.Equal("gold", part.SharedMaterial.Name);
        changer.RemoveMaterial();
        Assert.Equal(materialsBefore, part.SharedMaterials);

        void Light(string color, float seconds) =>
            shading.RimLightAnimation(
                new Dictionary<string, object> { ["_RimLightColor"] = Color.Parse(color) },
                setRimLightTime: 0.1f,
                rimLightTime: seconds,
                removeRimLightTime: 0.1f
            );
    }
}
