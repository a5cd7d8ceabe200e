/*
 * Checks RequirementsController against a signed-in new player who owns 500 soft. One battle
 * statistic is broadcast first, since a new player has no wins to compare. A table of cases then
 * covers single requirements, mostly in pairs just at and just above the limit, and the last lines
 * cover lists, where either all or any of the requirements must be met.
 */
namespace Korvo.Tests.Player;

using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;
using static Korvo.Game.Player.ItemType;

/// <summary>Which requirements a new player meets.</summary>
public sealed class RequirementsTests() : SignedInFixture(BuiltContent.CreateVariant(startItems: "soft:500"))
{
    [Fact]
    public void Each_type_of_requirement_is_checked_against_the_right_data()
    {
        // The three wins are what the cases for "grind_forest" rely on: 3 is met and 4 is not.
        _pair.Server.Game.Broadcast(
            RemoteEventName.grind_battle_statistic_list,
            new PlayerBattleStatistic { BattleStatistic = [new() { TemplateId = "grind_forest", WinCount = 3 }] }
        );
        _pair.Step(5);
        var requirements = _pair.GetService<RequirementsController>();
        (ItemType Type, string Id, long Value, bool IsMet)[] cases =
        [
            (BUILD, "house_forge", 1, true),
            (BUILD, "house_forge", 2, false),
            (BUILD, "house_in_the_air", 0, false),
            (COIN, "soft", 500, true),
            (COIN, "soft", 501, false),
            (PLAYER, "", 1, true),
            (PLAYER, "", 2, false),
            (TECH, "tech_bomb", 1, false),
            (RECIPE, "recipe_unknown", 1, false),
            (BUILD_MASTER, "house_forge", 1, true),
            (BUILD_MASTER, "house_forge", 2, false),
            (BUILD_MASTER, "house_in_the_air", 0, false),
            (GRIND_BATTLE, "grind_forest", 3, true),
            (GRIND_BATTLE, "grind_forest", 4, false),
            (GRIND_BATTLE, "grind_sea", 0, false),
            (MISSION, "camp_1_1", 0, false),
            (MISSION, "camp_in_the_air", 0, true),
            (EXP, "", 1_000_000, true),
        ];
        // An unknown building or battle is not met even with the value 0. Missions differ: an
        // unknown one counts as met, a known one that is not done does not.
        Assert.All(
            cases,
            test => Assert.Equal(test.IsMet, requirements.IsRequirementsCompleted(test.Type.Of(test.Id, test.Value)))
        );

        ShortItemDto met = COIN.Of("soft");
        ShortItemDto unmet = new() { Type = PLAYER, Value = 2 };
        // An empty list and null ask for nothing, so they are met.
        Assert.True(requirements.IsRequirementsCompleted([]));
        Assert.True(requirements.IsRequirementsCompleted((List<ShortItemDto>)null));
        Assert.False(requirements.IsRequirementsCompleted([met, unmet]));
        Assert.True(requirements.IsRequirementsCompleted([met]));
        // Unlike Any() in LINQ, this is true for an empty list.
        Assert.True(requirements.IsAnyRequirementCompleted([]));
        Assert.True(requirements.IsAnyRequirementCompleted([unmet, met]));
        Assert.False(requirements.IsAnyRequirementCompleted([unmet]));
    }
}
