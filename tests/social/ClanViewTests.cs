/*
 * Checks small data-bound views without the screens around them. The tests build views from inline
 * templates and feed them either a clan entity directly or values from TestViewModel, then read
 * the colour, name, events or state of the resulting components. A view finds its TestViewModel as
 * a parent in the scene, so the model is created first and the view is placed below it. A new set
 * of values takes effect through SetValues, which stores them and then triggers the update.
 */
namespace Korvo.Tests.Social;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Social;
using Korvo.Tests.UI;
using Korvo.UI;

/// <summary>The small views of clans and buttons.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ClanViewTests
{
    /// <summary>Gives the views below it the values that the test sets.</summary>
    sealed class TestViewModel : AbstractDataViewModel
    {
        readonly Dictionary<string, object> _facts = [];

        /// <summary>
        /// Stores the whole set before the one update, so views do not see half of it. Names that
        /// are not passed keep their earlier values.
        /// </summary>
        public void SetValues(params (string Name, object Value)[] facts)
        {
            foreach (var (name, value) in facts)
                _facts[name] = value;
            ExecuteUpdate();
        }

        /// <summary>
        /// A name that was not set gives null instead of an error, as happens between the creation
        /// of a view and the first SetValues.
        /// </summary>
        public override object GetData(string dataName) => _facts.GetValueOrDefault(dataName);

        public override Data GetDataInfo(string dataName) => null;

        public override string GetCacheName(string dataName) => null;
    }

    /// <summary>
    /// Arguments of an attribute must be constants, but the power of the player's heroes is known
    /// only in the session. This value marks the place and is replaced there.
    /// </summary>
    const int AllTogether = -1;

    /// <summary>
    /// The limit is 30 members, so 30 is full and red while 29 leaves one place and is green. A
    /// required power of 0 or 1 is within reach, and 9,999,999 is not.
    /// </summary>
    [Theory]
    [
        InlineData(30, 0, "FF0000", "00FF00"),
        InlineData(29, 1, "00FF00", "00FF00"),
        InlineData(0, 9_999_999, "00FF00", "FF0000"),
        // All heroes together have this power, but not those who can fight together.
        InlineData(0, AllTogether, "00FF00", "FF0000")
    ]
    public void Clan_labels_are_coloured_by_free_places_and_required_power(
        int members,
        int power,
        string room,
        string asks
    ) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors("Data info is empty");
            // Requiring exactly the sum of all heroes must still count as too much, which fails if
            // the view compares with that sum.
            if (power == AllTogether)
                power = game.GetService<UnitStorage>().UnitsPower;
            var clan = game.GetService<ClanEntitiesFactory>()
                .CreateSearchedClanEntity(
                    new()
                    {
                        MembersCount = members,
                        MembersLimit = 30,
                        MinimalPower = power,
                    }
                );
            // The template sets the two colours itself, so the result does not depend on the
            // colours used elsewhere in the game.
            var limit = InlineTemplate.Instantiate(
                "<Label is='ClanMemberLimitsDataView' memberText='this' full='FF0000' room='00FF00'/>"
            );
            var from = InlineTemplate.Instantiate(
                "<Label is='ClanFromPowerDataView' fromPowerText='this' less='FF0000' enough='00FF00'/>"
            );
            limit.GetComponent<ClanMemberLimitsDataView>().SetData(clan);
            from.GetComponent<ClanFromPowerDataView>().SetData(clan);
            Assert.Equal(Color.Parse(room), limit.GetComponent<Label>().Color);
            Assert.Equal(Color.Parse(asks), from.GetComponent<Label>().Color);
        });

    [Fact]
    public void A_button_sends_its_current_data_and_is_disabled_unless_all_conditions_hold() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // The same button is tried with both kinds of event, and the message has to land in
            // the list of that kind alone.
            foreach (string kind in new[] { "OnClick", "OnPush" })
            {
                var (button, facts) = With(
                    $"<Object is='NavButton ButtonChangerDataView' on='{kind}' message='Go' data='@Id' parameter='@Id' buttonName='@Id'/>"
                );
                // The second id must replace the first. A button that added to its events instead
                // would hold both "Go@a" and "Go@b" and fail below.
                foreach (string id in new[] { "a", "b" })
                    facts.SetValues(("Id", id));
                var clicks = button.GetComponent<NavButton>().ClickEvents;
                var presses = button.GetComponent<NavButton>().PressEvents;
                Assert.Equal("b", button.Name);
                // Joining both lists proves that there is one event in all. The next check tells
                // where it is: for "OnPush" there are no clicks, so both sides are false.
                Assert.Equal("Go@b", Assert.Single(clicks.Concat(presses)));
                Assert.Equal(kind == "OnClick", clicks.Count == 1);
            }

            var (gate, rules) = With("<Object is='Button ButtonEnableDataView' data='@IsOpen' and='@IsPaid'/>");
            // The first value is an object so that it can be null, which has to count as not
            // fulfilled, like false. Only the row with both conditions true enables the button.
            var cases = new (object, bool, bool)[]
            {
                (true, true, true),
                (null, false, true),
                (true, false, false),
                (false, true, false),
            };
            foreach (var (open, paid, isOn) in cases)
            {
                // Both rules change in one update, so the state that is checked does not come from
                // a mixture of two rows.
                rules.SetValues(("IsPaid", paid), ("IsOpen", open));
                Assert.Equal(isOn, gate.GetComponent<Button>().Interactable);
            }

            (SceneObject, TestViewModel) With(string view)
            {
                // The model hangs below the town's screen and the view below the model, so that
                // the bindings look upwards and find it.
                var facts = new SceneObject(
                    "facts",
                    View.Find("TownScreenView").Transform
                ).AddComponent<TestViewModel>();
                var made = InlineTemplate.Instantiate(view, facts.Transform);
                // Set once the view exists. Waiting for idle afterwards lets the bindings settle
                // before the test sends values.
                facts.IsInited.Value = true;
                game.WaitForIdle();
                return (made, facts);
            }
        });
}
