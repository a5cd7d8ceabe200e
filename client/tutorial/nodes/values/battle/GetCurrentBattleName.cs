namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>The mission that is being fought.</summary>
[Unused]
public sealed class GetCurrentBattleName : TutorialDataUnit
{
    string _missionName;

    [Inject]
    void Constructor([Id("MissionName")] string missionName) => _missionName = missionName;

    protected override void Definition()
    {
        InjectedOutput("BattleName", _ => _missionName);
    }
}
