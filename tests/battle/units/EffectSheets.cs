/*
 * Stages effects between Toad and Imp in a drawn fight and saves one sheet of pictures each for
 * abilities, auras and spells. The constructor sets the scene before every test, and each test
 * then goes through the built configs. The recorder drives the fight through a callback that plays
 * the next steps, so what a picture shows depends on the counters and entities that the callback
 * changes. The tests assert nothing themselves and fail only if something throws.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Remote;
using Korvo.Workshop;

/// <summary>Saves every ability, spell and aura as a series of pictures, so that people can check them.</summary>
public sealed class EffectSheets : ScriptedFight
{
    const int Row = 5;

    public EffectSheets()
        : base(isDrawn: true)
    {
        PutToad(3);
        Entity(Imp).Position = new(4, Row);
        Steps(20);
    }

    /// <summary>
    /// Lies halfway between the two units and 0.6 above them. It follows Toad when he is moved, so
    /// it has to be read after `PutToad`.
    /// </summary>
    Vector3 Middle => Vector3.Lerp(Unit(Toad).Position, Unit(Imp).Position, 0.5f) + Vector3.UnitY * 0.6f;

    [Fact]
    public void Abilities()
    {
        var film = new EffectRecorder(_pair, "effects abilities");
        Entity(Toad).State = UnitState.attack; // otherwise he would become idle during his animation
        foreach (
            var ability in BuiltContent.ClientConfigs.AbilitiesConfig.Abilities.Where(one => one.Animations.Length > 0)
        )
        {
            bool flies = ability.ProjectileFX != null;
            // A projectile needs room to fly, so Toad stands two columns from Imp instead of one.
            PutToad(flies ? 2 : 3);
            int step = 0;
            int windUp = 5;
            // Skips ahead to the shot or the swing. Afterwards `step` is the last step played, 4
            // with a projectile and 1 without, and the callback counts on from there.
            while (++step < (flies ? windUp : 2))
                Step(Cast(windUp - step, ability.Id));
            step--;
            var shot = new BattleEntity
            {
                Id = "shot",
                Type = "projectile",
                VisualId = ability.Id,
                CastId = ability.Id,
                TargetUnitId = Imp,
            };
            film.Record(
                ability.Id,
                Middle,
                _ =>
                {
                    // With a projectile, the first call has step 5 and goes straight to `Fly`; the
                    // hit follows at step 8. Without one, the first call has step 2 and still
                    // casts, with 3 updates left, until the hit at step 5. Later calls only let
                    // time pass.
                    if (++step < windUp)
                        Step(Cast(windUp - step, ability.Id));
                    else if (!flies && step == windUp || flies && step == windUp + 3)
                    {
                        // The shot has to leave the field before the hit is played, or it would
                        // still be there in the same step.
                        _field.Remove(shot);
                        Step(fire: Fire(new() { Damage = 5 }, ability.Id, ability.Id));
                    }
                    else
                        Fly();
                }
            );
            _field.Remove(shot);
            Steps(12);
            // The next ability starts with full health again, whatever this one has done.
            Entity(Imp).Health = Entity(Imp).HealthMax;

            void Fly()
            {
                if (flies && step >= windUp && step < windUp + 3)
                {
                    // The shot is added at its first position and afterwards only moved, so that
                    // it stays one and the same entity.
                    shot.Position = new(2 + Math.Min(step - windUp, 2), Row);
                    if (!_field.Contains(shot))
                        _field.Add(shot);
                }
                Step();
            }
        }
        film.Save();

        BattleCastModel Cast(int left, string ability) =>
            new()
            {
                uid = ability,
                visualId = ability,
                ownerId = Toad,
                targetId = Imp,
                castUpdates = 5,
                remainCastUpdates = left,
            };
    }

    [Fact]
    public void Auras()
    {
        var film = new EffectRecorder(_pair, "effects auras");
        foreach (var aura in BuiltContent.ClientConfigs.AurasConfig.Auras)
        {
            var shown = new BattleEntityAura
            {
                Id = aura.Id,
                VisualId = aura.Id,
                LastTime = 1,
            };
            Entity(Imp).Auras = [shown];
            film.Record(
                aura.Id,
                Middle,
                i =>
                {
                    // From the seventh call on, Imp has no aura. LastTime has been lowered six
                    // times by then, to about 0.4, so the removal ends the aura before this
                    // countdown does.
                    if (i == 6)
                        Entity(Imp).Auras = [];
                    shown.LastTime -= 0.1f;
                    Steps(2);
                }
            );
            Steps(10);
        }
        film.Save();
    }

    [Fact]
    public void Spells()
    {
        var film = new EffectRecorder(_pair, "effects spells", pictures: 9, width: 330, height: 300);
        foreach (
            var spell in BuiltContent.ClientConfigs.AbilitiesConfig.Abilities.Where(one => one.Id.StartsWith("spell_"))
        )
        {
            Step(
                fire: new()
                {
                    uid = spell.Id,
                    spellVisualId = spell.Id,
                    pos = new(4, Row),
                    scale = 2,
                    targetId = Imp,
                    dmgs = [],
                }
            );
            // The spell was already fired above, so the callback only has to let it play on, two
            // steps for each picture.
            film.Record(spell.Id, Middle, _ => Steps(2));
            Steps(15);
        }
        film.Save();
    }

    void PutToad(int column)
    {
        // The new column is handed to the Model at once, and two steps are played before anybody
        // reads Toad's position.
        Entity(Toad).Position = new(column, Row);
        Model.RefreshCurrentStates(Snapshot());
        Steps(2);
    }
}
