/*
 * Sends the server an event with the id of a recipe's template, but only if the account's test
 * groups contain the one named here. For other players the step does nothing and logs nothing, so
 * one script can serve both.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Lets a citizen request an item from the forge, if the player is in the test group for the forge.</summary>
[Unused]
public sealed class SendMiniGameRequestUnit : TutorialUnit
{
    /// <summary>
    /// Compared with the account's ABtestGroups, so changing this text changes who gets the
    /// request.
    /// </summary>
    const string TestGroup = "mini_game_test_1";

    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> TemplateId;
    RemoteCommunication _remoteCommunication;
    PlayerAccountInfo _account;

    [Inject]
    void Construct(RemoteCommunication remoteCommunication, PlayerAccountInfo account)
    {
        _remoteCommunication = remoteCommunication;
        _account = account;
    }

    protected override void Definition()
    {
        base.Definition();
        TemplateId = ValueInput(nameof(TemplateId), "");
    }

    protected override void InnerAction()
    {
        // TemplateId is read only inside this branch, so it is not evaluated for players outside
        // the group.
        if (_account.ABtestGroups.Contains(TestGroup))
            _remoteCommunication.InvokeEvent(
                RemoteEventName.add_minigame_request_hard_tutor,
                new AddMiniGameRequestHardTutorModel { RecipeTemplateId = _flow.GetValue(TemplateId) }
            );
    }
}
