namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class DeckTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();
    readonly BattleMessenger _battle = new();
    readonly DeckModel _deck;
    int _announced;

    public DeckTests()
    {
        _deck = new(
            _pair.GetService<Player>(),
            _pair.GetService<DynamicConfig>(),
            _pair.GetService<UIMessenger>(),
            _battle,
            new(_pair.GetService<UnitStorage>(), _pair.GetService<LabyrinthController>()),
            BattleType.PVE
        );
        _battle.Subscribe<DeckUpdated>(_ => _announced++);
    }

    public void Dispose() => _pair.Dispose();

    /// <summary>Fills two slots with the same spell.</summary>
    void UpdateSpells(int count, bool isFirstUsed = false, float cooldown = 0) =>
        _deck.Update(
            new()
            {
                Spells =
                [
                    new()
                    {
                        Id = "fire",
                        SlotIndex = 1,
                        Count = count,
                    },
                    new()
                    {
                        Id = "fire",
                        Count = count,
                        IsUsed = isFirstUsed,
                        Cooldown = cooldown,
                    },
                ],
            }
        );

    [Theory]
    [InlineData(1, false, 0, true)] // paid, but neither used nor timed out
    [InlineData(1, true, 0, false)]
    [InlineData(1, false, 3, false)] // paid and timed out
    [InlineData(2, true, 3, true)] // not paid yet
    public void A_paid_spell_cast_ends_when_it_is_used_or_times_out(int count, bool isUsed, int seconds, bool isCasting)
    {
        UpdateSpells(2);
        _battle.RaiseEvent(
            new SpellCastedSignal("fire", "", default, SlotIndex: 0, SpellRadius: 1, "cast", ApproximateTime: 2)
        );
        // Both slots share the two spells. The second one can still cast the other spell.
        Assert.Equal([(false, 2), (true, 1)], _deck.Spells.Select(card => (card.IsCanCast.Value, card.AvailableCount)));

        // The new count and the end of the cast can come in different updates.
        UpdateSpells(count);
        _pair.Wait(seconds);
        UpdateSpells(count, isUsed);
        Assert.Equal(isCasting, _deck.Spells[0].IsCasting.Value);
        Assert.Equal(isCasting ? 1 : 0, _deck.Spells[1].CastingSpellsCountInOtherSlots.Value);
    }

    [Fact]
    public void A_hero_keeps_the_same_card_and_only_changes_raise_events()
    {
        string hero = _pair.GetService<UnitStorage>().BattleUnits[0].Id;
        _deck.Update(new() { Units = [new() { Id = "nobody", HP = 1 }, new() { Id = hero, HP = 1 }] });
        var card = Assert.Single(_deck.Units);

        // Unhurt on the field, he is unchanged.
        UpdateHeroOnField(health: 50);
        Assert.Equal(1, _announced);

        UpdateHeroOnField(health: 10);
        Assert.Equal(2, _announced);
        _deck.Update(new()); // Without the hero, but his card stays.
        Assert.Equal(card, Assert.Single(_deck.Units));
        Assert.Equal(10f / 50, card.UnitHP.Value);
        Assert.Equal(3, _announced);

        // For spells, only new and removed cards raise the event.
        UpdateSpells(1);
        UpdateSpells(-1, cooldown: 5);
        Assert.Equal(4, _announced);
        Assert.Equal(0, _deck.Spells[0].Count.Value);
        Assert.True(_deck.Spells[0].ShowUsedState.Value);

        void UpdateHeroOnField(int health)
        {
            var entity = new BattleEntity
            {
                Id = hero,
                Health = health,
                HealthMax = 50,
            };
            _deck.Update(new(), [entity]);
        }
    }
}
