/*
 * Plays one long session through town, arena, campaign and forge and checks which music the mixer
 * plays at each stop. GetPlayingMusic lists the music events that are still running, and IsHeard
 * looks for one particular sound in a bank. The single test depends on the order of its steps, as
 * each place is entered from the one before.
 */
namespace Korvo.Tests.Presentation;

using Korvo.Engine;

/// <summary>Only one piece of music plays at a time, wherever the player goes.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class MusicSessionTests
{
    /// <summary>
    /// Joins the names of all running events that end in "-music". Two pieces at once would give
    /// two names and fail the comparison, and silence gives an empty string.
    /// </summary>
    static string GetPlayingMusic(Driver game)
    {
        game.Wait(2); // The previous music fades out.
        return string.Join(
            ' ',
            ((string[])["City_Music", "Battle_Music", "Map_1"])
                .SelectMany(bank => Mixer.GetSoundsInBank("bank:/" + bank))
                .Where(sound => !sound.IsStopped && sound.Event.Name.EndsWith("-music"))
                .Select(sound => sound.Event.Name)
        );
    }

    /// <summary>
    /// Does not wait for a fade, so it tells the state at this very moment.
    /// </summary>
    static bool IsHeard(string bank, string sound) =>
        Mixer.GetSoundsInBank("bank:/" + bank).Any(x => !x.IsStopped && x.Event.Name == sound);

    [Fact]
    public void Each_place_has_its_own_music_and_victory_stops_it() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            Assert.Equal("city-music", GetPlayingMusic(game));
            game.Tap("Battle")
                .Tap("Arena")
                .Tap("pay")
                .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel");
            Assert.Equal("arena-music", GetPlayingMusic(game.WaitForPlacement()));
            game.GiveUp().ReturnToTown();
            Assert.Equal("map-music", GetPlayingMusic(game.Tap("Battle").Tap("Campaign")));
            game.StartAutoBattle("grind_wood_1").WaitUntil(() => Screen.Texts.Contains("Victory!"), "the result");
            Assert.True(IsHeard("Battle_Music", "victory"));
            // This sound of the Master bank runs while the result is shown and must end when the
            // player goes back.
            Assert.True(IsHeard("Master", "music-off"));
            // Winning again from the result screen has a sound of its own, and the first one must
            // not be running any more.
            game.Wait(2).Tap("Fight again").WaitUntil(() => IsHeard("Battle_Music", "won-again"), "another win");
            Assert.False(IsHeard("Battle_Music", "victory"));
            game.Wait(2).GoBack();
            Assert.False(IsHeard("Master", "music-off"));
            // Makes sure that the fight below ends in a victory, whose result screen is expected
            // to be without music.
            game.ReturnToTown().Pair.RunTurn(turn => turn.MakeHeroesUnbeatable());
            Assert.Equal("battle-music", GetPlayingMusic(game.StartBattle("camp_1_1")));
            Assert.Equal("", GetPlayingMusic(game.FightUntilResult()));
            Assert.Equal("city-music", GetPlayingMusic(game.ReturnToTown()));
            Assert.Equal("forge-music", GetPlayingMusic(game.OpenForge("make_sword_2")));
            Assert.Equal("city-music", GetPlayingMusic(game.ReturnToTown()));
            // Creating the object is enough to begin the battle, so the result is discarded.
            _ = new SampleBattle(game.Pair);
            Assert.Equal("boss-music", GetPlayingMusic(game));
        });
}
