namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Gives nodes the services of the place in which the player is: the town, a battle or a replay.</summary>
static class SceneServices
{
    static readonly string[] Places = ["Scene_City", "Scene_Battle", "Scene_Replay"];

    /// <summary>Null while no such scene is loaded.</summary>
    public static Container Find()
    {
        foreach (string place in Places)
            if (Scenes.Find(place)?.Container is { } services)
                return services;
        return null;
    }

    /// <summary>
    /// What all steps begin with that do their work at once. They can also be entered before there is a place.
    /// </summary>
    public static void Enter(ScriptNode node, Flow flow)
    {
        (Find() ?? Game.Project).Inject(node);
        VantorLog.Log(
            LogCategory.TUTORIAL,
            "TutorStepEnter",
            $"Tutor {flow.Runner.Name} Unit {node.GetType().Name} enter"
        );
    }
}
