namespace Korvo.Tests.App;

/// <summary>Plays the first evening of a sensible player. `./drive first career` plays the whole game.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class CareerTests
{
    [Trait("Takes", "long")]
    [Fact]
    public void After_the_first_hour_the_player_never_waits_long_for_something_to_do()
    {
        const string afterAllLessons = "none"; // Completes all lessons of the first hour, because none has this id.
        using var pair = TutorialLessons.StartAtLesson(afterAllLessons);
        var career = new CareerPlayer(
            new Driver(pair.StartGame()).WaitForIdle(),
            TextWriter.Null,
            eveningLength: CareerPlayer.LongEvening // Four hours a day.
        ).Play(lastMission: "camp_1_6");
        Assert.InRange(career.LongestWait, TimeSpan.Zero, TimeSpan.FromMinutes(4));

        // Whatever the player wanted to do worked at the first attempt, and by taps only.
        Assert.Equal(0, career.Interruptions);
        Assert.Equal(0, career.FailedTapRoutes);
        Assert.Superset(
            new HashSet<string> { "letters", "quests", "the daily gift", "the smithy", "the tower" },
            career.FoundActivities.ToHashSet()
        );
        ConsistencyCheck.Check(pair);
        PlaySession.ThrowOnLoggedErrors(pair);
    }
}
