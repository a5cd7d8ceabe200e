/*
 * Compares the mission name in the injected battle invite with the script's input.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Remote;

/// <summary>Whether this mission is being fought.</summary>
[Unused]
public sealed class IsMissionByName : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> MissionName;
    BattleInviteCallbackModel _invite;

    /// <summary>
    /// The invite is optional: if it stays null, the output is false for any name that the script
    /// gives.
    /// </summary>
    [Inject]
    void Constructor(BattleInviteCallbackModel invite = null) => _invite = invite;

    protected override void Definition()
    {
        MissionName = ValueInput(nameof(MissionName), "");
        CreateInjectedOutput("IsBattle", flow => _invite != null && _invite.MissionName == flow.GetValue(MissionName));
    }
}
