/*
 * Loads a minimal scene whose list object carries the replay view controller, and checks that a
 * TryStartReplay message leads to a replay_data request when its id is in the list and to none
 * otherwise. The frames run on the client alone, so the outcome is read from the client's log and
 * from the invite in PrepareBattleModel.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Game.Replay;
using Korvo.Tests.App;
using Korvo.UI;

public sealed class ReplayListTests()
    : SceneFixture(
        (
            "Replays.xml",
            """
            <Scene>
              <Object name="List" is="ContextDataViewModel ReplayViewController" list="this" loading="Wait"/>
              <Object name="Wait"/>
            </Scene>
            """
        )
    )
{
    [Theory]
    [InlineData("listed", true)]
    [InlineData("unknown", false)]
    public void Only_listed_replays_are_requested(string id, bool isRequested)
    {
        LoadScene("Replays");
        StepClient();
        _pair.GetService<ReplayList>().Replays = [new() { ServerId = "other" }, new() { ServerId = "listed" }];
        _pair.GetService<UIMessenger>().RaiseEvent(new UIMessage("TryStartReplay", id));
        StepClient();
        Assert.Equal(isRequested, _pair.Log.Exists(line => line.Contains("Send replay_data")));
        // A refused id must leave no invite behind either, so null is expected for it.
        Assert.Equal(isRequested ? id : null, _pair.GetService<PrepareBattleModel>().Invite?.ServerId);
    }

    /// <summary>Runs frames without the server, because its replies do not matter here.</summary>
    void StepClient()
    {
        for (int frame = 0; frame < 3; frame++)
            _pair.StepClient(TimeSpan.FromSeconds(0.02));
    }
}
