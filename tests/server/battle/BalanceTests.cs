namespace Korvo.Tests.Server;

/// <summary>The story can be won by one who keeps crafting, and not by one who stops.</summary>
public sealed class BalanceTests
{
    const int Battles = 30;

    [Fact]
    public void A_mission_is_usually_won_in_the_gear_of_its_time_and_usually_lost_in_older_gear()
    {
        var balance = new Balance(BuiltContent.Game);
        Assert.NotEmpty(balance.Story);
        Assert.Empty(
            from step in balance.Story.Index()
            let won = Won(step.Index, step.Index)
            let wonInOld = step.Index < Balance.Outdated ? 0 : Won(step.Index, step.Index - Balance.Outdated)
            where won < 0.75f || wonInOld >= 0.5f
            select $"{step.Item.Id}: {won:P0}, in old gear {wonInOld:P0}");

        float Won(int mission, int gearOf) => balance.Try(balance.Story[mission], balance.PartyAt(mission, gearOf), Battles).Won;
    }
}
