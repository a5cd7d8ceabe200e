/*
 * Checks how DeckModel turns battle updates into cards for spells and heroes, and when it reports
 * a change. The helpers build the updates for two spell slots or one hero, and the tests read the
 * cards' values and count the DeckUpdated events. The deck uses the services of a signed-in client
 * but a messenger created here, so the tests can raise battle signals without a running battle. It
 * keeps its cards from one update to the next, so the order of the calls matters.
 */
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
    /// <summary>
    /// Counts the DeckUpdated events since the deck was created. Each test has its own instance and
    /// starts at 0.
    /// </summary>
    int _updateEvents;

    public DeckTests()
    {
        // The field initializers have run by now, so the client is signed in and its unit storage
        // can be read.
        _deck = new(
            _pair.GetService<Player>(),
            _pair.GetService<DynamicConfig>(),
            _pair.GetService<UIMessenger>(),
            _battle,
            new(_pair.GetService<UnitStorage>(), _pair.GetService<LabyrinthController>()),
            BattleType.PVE
        );
        _battle.Subscribe<DeckUpdated>(_ => _updateEvents++);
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
                        // The second slot is listed first on purpose. The other entry leaves
                        // SlotIndex at 0, and the tests find it as Spells[0], so the cards follow
                        // the slot and not the order of the list.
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

    /// <summary>
    /// ApproximateTime is how long the cast is expected to take, which matters for the timeout.
    /// </summary>
    void CastFirstSpell(float seconds) =>
        _battle.RaiseEvent(
            new SpellCastedSignal(
                "fire",
                SpellContainerId: "",
                Position: default,
                SlotIndex: 0,
                SpellRadius: 1,
                "cast",
                ApproximateTime: seconds
            )
        );

    [Fact]
    public void While_a_spell_is_cast_the_rest_of_its_count_can_be_cast_from_another_slot()
    {
        UpdateSpells(count: 2);
        Assert.Equal(["fire", "fire"], _deck.Spells.Select(card => card.Id)); // Both slots share the spell's count.

        // Of two spells one is now being cast, so the other slot offers 2 - 1 = 1, although the
        // server has not lowered the count yet.
        CastFirstSpell(seconds: 2);
        Assert.False(_deck.Spells[0].IsCanCast.Value);
        Assert.Equal(2, _deck.Spells[0].AvailableCount); // This card is locked, and keeps its number.
        Assert.True(_deck.Spells[1].IsCanCast.Value);
        Assert.Equal(2 - 1, _deck.Spells[1].AvailableCount);
    }

    /// <summary>
    /// Payment is required in any case, and use or timeout has to join it. The last row has both of
    /// these but no payment, so the cast goes on.
    /// </summary>
    [Theory]
    [InlineData("paid", true)]
    [InlineData("paid, used", false)]
    [InlineData("paid, timed out", false)]
    [InlineData("used, timed out", true)]
    public void A_spell_cast_ends_when_it_is_paid_and_either_used_or_timed_out(string events, bool isStillCasting)
    {
        const int stock = 2; // Both slots contain the same spell, and share its stock.
        UpdateSpells(stock);
        CastFirstSpell(seconds: 2);

        // The payment takes one spell from the stock. The server can report it before the use.
        int stockLeft = events.Contains("paid") ? stock - 1 : stock;
        UpdateSpells(stockLeft);
        // Three seconds outlast the two announced for the cast. The update below follows in each
        // case, so the deck is judged after it has received data once more.
        if (events.Contains("timed out"))
            _pair.Wait(3);
        UpdateSpells(stockLeft, isFirstUsed: events.Contains("used"));

        Assert.Equal(isStillCasting, _deck.Spells[0].IsCasting.Value);
        // The second slot counts casts of the same spell elsewhere: 1 while the first slot is
        // casting, 0 afterwards.
        Assert.Equal(isStillCasting ? 1 : 0, _deck.Spells[1].CastingSpellsCountInOtherSlots.Value);
    }

    /// <summary>
    /// The first battle unit of the signed-in player. The account needs at least one, or the index
    /// fails.
    /// </summary>
    string HeroId => _pair.GetService<UnitStorage>().BattleUnits[0].Id;

    /// <summary>
    /// HP is a share of the full health here, so 1 means unhurt. On the field, health is given in
    /// points out of 50.
    /// </summary>
    void UpdateWithHeroInReserve() => _deck.Update(new() { Units = [new() { Id = HeroId, HP = 1 }] });

    void UpdateWithHeroOnField(int health)
    {
        var entity = new BattleEntity
        {
            Id = HeroId,
            Health = health,
            HealthMax = 50,
        };
        // The empty update removes him from the reserve, and the second argument puts him on the
        // field.
        _deck.Update(new(), [entity]);
    }

    [Fact]
    public void The_deck_is_updated_when_a_hero_is_hurt_not_when_he_is_placed()
    {
        UpdateWithHeroInReserve();
        var card = Assert.Single(_deck.Units);
        Assert.Equal(1, _updateEvents);

        // 50 of 50 points equal the share of 1 he had in reserve, so moving him is no change for
        // the deck.
        UpdateWithHeroOnField(health: 50);
        Assert.Equal(1, _updateEvents); // He has all of his health, as before.

        UpdateWithHeroOnField(health: 10);
        Assert.Equal(2, _updateEvents);
        // The 10f makes this a division of floats, 0.2. With two integers it would be 0.
        Assert.Equal(10f / 50, card.UnitHP.Value);
        Assert.Same(card, Assert.Single(_deck.Units));
    }

    [Fact]
    public void A_hero_who_has_left_the_battle_keeps_his_card_with_his_last_health()
    {
        UpdateWithHeroInReserve();
        UpdateWithHeroOnField(health: 10);
        var card = Assert.Single(_deck.Units);
        Assert.Equal(2, _updateEvents);

        _deck.Update(new()); // He is neither in reserve nor on the field.
        // Leaving is reported as a change, although the card and its health stay the same.
        Assert.Equal(3, _updateEvents);
        Assert.Same(card, Assert.Single(_deck.Units));
        Assert.Equal(10f / 50, card.UnitHP.Value);
    }

    [Fact]
    public void An_unknown_hero_gets_no_card_and_his_absence_is_no_change()
    {
        // Only the hero whom the unit storage knows gets a card. The next update lacks "nobody",
        // and as he had no card, nothing is reported.
        _deck.Update(new() { Units = [new() { Id = "nobody", HP = 1 }, new() { Id = HeroId, HP = 1 }] });
        Assert.Equal(HeroId, Assert.Single(_deck.Units).Id);
        Assert.Equal(1, _updateEvents);

        UpdateWithHeroInReserve();
        Assert.Equal(1, _updateEvents);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-1)] // A count below zero is treated as zero.
    public void A_spell_that_runs_out_keeps_its_card_without_another_event(int count)
    {
        UpdateSpells(count: 1);
        Assert.Equal(1, _updateEvents);

        UpdateSpells(count, cooldown: 5); // The cast also starts a cooldown.
        Assert.Equal(1, _updateEvents);
        // Both 0 and -1 end up as 0. The card stays in its slot and shows the used state instead
        // of disappearing.
        Assert.Equal(0, _deck.Spells[0].Count.Value);
        Assert.True(_deck.Spells[0].ShowUsedState.Value);
    }
}
