/*
 * Returns the string injected under the id MissionName; the lambda reads the field only on
 * evaluation, so Definition may run before the injection.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Returns the name of the current mission.</summary>
[Unused]
public sealed class GetCurrentBattleName : TutorialDataUnit
{
    string _missionName;

    [Inject]
    void Constructor([Id("MissionName")] string missionName) => _missionName = missionName;

    protected override void Definition()
    {
        CreateInjectedOutput("BattleName", _ => _missionName);
    }
}
