/*
 * Plays effects between Toad and Imp in a drawn battle and records each kind on a sheet of its
 * own. The constructor places both units, and xUnit runs it again for every test, so changes to
 * the units don't leak from one test to the next. Each test loops over the built configs, lets the
 * recorder's callback advance the battle from picture to picture, and plays extra snapshots before
 * the next effect. At the end it saves the sheet and looks for logged errors.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Remote;
using Korvo.Workshop;

/// <summary>Saves every ability, spell and aura as a series of pictures, so that people can check them.</summary>
public sealed class EffectSheetTests : ScriptedBattleFixture
{
    const int Row = 5;

    public EffectSheetTests()
        : base(isDrawn: true)
    {
        PlaceToad(3);
        FindEntity(Imp).Position = new(4, Row);
        PlaySnapshots(20);
    }

    /// <summary>
    /// Computed anew on each access, from where the units are at that moment. Toad must therefore
    /// be in place before a recording starts, which then keeps this one value.
    /// </summary>
    Vector3 Middle => Vector3.Lerp(GetUnit(Toad).Position, GetUnit(Imp).Position, 0.5f) + Vector3.UnitY * 0.6f;

    [Fact]
    public void All_abilities_are_photographed()
    {
        var film = new EffectRecorder(_pair, "effects abilities");
        FindEntity(Toad).State = UnitState.attack; // otherwise he would become idle during his animation
        foreach (
            var ability in BuiltContent.ClientConfigs.AbilitiesConfig.Abilities.Where(one => one.Animations.Length > 0)
        )
        {
            // The pictures of a projectile start with the shot, all others with the swing.
            bool flies = ability.ProjectileFX != null;
            PlaceToad(flies ? 2 : 3);
            int step = 0;
            int windUp = 5;
            // Plays the part of the cast that comes before the first picture. A projectile gets
            // four snapshots, with 4, 3, 2 and 1 updates left, and the others get one, with 4
            // left. The loop counts one too far, so `step` is set back to the last step played: 4
            // or 1.
            while (++step < (flies ? windUp : 2))
                PlaySnapshot(Cast(windUp - step, ability.Id));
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
                    // Both kinds hit in the fourth picture. Without a projectile, steps 2 to 4
                    // finish the cast and step 5 hits. With one, steps 5 to 7 show the flight and
                    // step 8 hits.
                    if (++step < windUp)
                        PlaySnapshot(Cast(windUp - step, ability.Id));
                    else if (!flies && step == windUp || flies && step == windUp + 3)
                    {
                        _entities.Remove(shot);
                        PlaySnapshot(fire: CreateHit(new() { Damage = 5 }, ability.Id, ability.Id));
                    }
                    else
                        Fly();
                }
            );
            // Does nothing after a hit, but keeps the shot out of the next ability if the
            // recording ended before it.
            _entities.Remove(shot);
            PlaySnapshots(12);
            FindEntity(Imp).Health = FindEntity(Imp).HealthMax;

            void Fly()
            {
                if (flies && step >= windUp && step < windUp + 3)
                {
                    // Moves one column per step: 2, 3 and 4, from Toad's place to Imp's.
                    shot.Position = new(2 + Math.Min(step - windUp, 2), Row);
                    if (!_entities.Contains(shot))
                        _entities.Add(shot);
                }
                PlaySnapshot();
            }
        }
        SaveAndCheckLog(film);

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
    public void All_auras_are_photographed()
    {
        const int pictures = 7;
        var film = new EffectRecorder(_pair, "effects auras", pictures);
        foreach (var aura in BuiltContent.ClientConfigs.AurasConfig.Auras)
        {
            var shown = new BattleEntityAura
            {
                Id = aura.Id,
                VisualId = aura.Id,
                LastTime = 1,
            };
            FindEntity(Imp).Auras = [shown];
            film.Record(
                aura.Id,
                Middle,
                picture =>
                {
                    bool isLast = picture == pictures - 1;
                    if (isLast)
                        FindEntity(Imp).Auras = []; // This picture shows how the aura ends.
                    // Starts at 1 and is still about 0.3 after seven pictures, so the aura ends
                    // because it is removed and not because this countdown reaches zero.
                    shown.LastTime -= 0.1f;
                    PlaySnapshots(2);
                }
            );
            PlaySnapshots(10); // Lets the effect end before the next one.
        }
        SaveAndCheckLog(film);
    }

    [Fact]
    public void All_spells_are_photographed()
    {
        var film = new EffectRecorder(_pair, "effects spells", pictures: 9, width: 330, height: 300);
        foreach (
            var spell in BuiltContent.ClientConfigs.AbilitiesConfig.Abilities.Where(one => one.Id.StartsWith("spell_"))
        )
        {
            // The spell is fired before the recording, so the first picture already shows it under
            // way. It lands on Imp's cell, and the empty list means that nobody takes damage.
            PlaySnapshot(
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
            film.Record(spell.Id, Middle, _ => PlaySnapshots(2));
            PlaySnapshots(15); // Lets the effect end before the next one.
        }
        SaveAndCheckLog(film);
    }

    /// <summary>People check the pictures. The test only fails if an effect causes an error.</summary>
    void SaveAndCheckLog(EffectRecorder film)
    {
        // Saving comes first, so the pictures exist even if the log check then fails the test.
        film.Save();
        PlaySession.ThrowOnLoggedErrors(_pair);
    }

    void PlaceToad(int column)
    {
        FindEntity(Toad).Position = new(column, Row);
        Model.RefreshCurrentStates(CreateSnapshot());
        PlaySnapshots(2);
    }
}
