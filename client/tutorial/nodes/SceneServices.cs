namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Finds the services of the current scene for nodes: the town, a battle or a replay.</summary>
static class SceneServices
{
    static readonly string[] SceneNames = ["Scene_City", "Scene_Battle", "Scene_Replay"];

    /// <summary>Returns null while none of these scenes is loaded.</summary>
    public static Container FindContainer()
    {
        foreach (string sceneName in SceneNames)
        {
            var container = Scenes.Find(sceneName)?.Container;
            if (container != null)
                return container;
        }
        return null;
    }

    /// <summary>Injects the dependencies of a node that starts. Without a scene, only those of the project.</summary>
    public static void PrepareNode(ScriptNode node, Flow flow)
    {
        (FindContainer() ?? Game.GlobalContainer).Inject(node);
        VantorLog.Log(
            LogCategory.TUTORIAL,
            "TutorStepEnter",
            $"Tutor {flow.Runner.Name} Unit {node.GetType().Name} enter"
        );
    }
}
