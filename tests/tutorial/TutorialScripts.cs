namespace Korvo.Tests.Tutorial;

using Korvo.Engine;
using Korvo.Tutorial;

/// <summary>Runs tutorials without their quests.</summary>
static class TutorialScripts
{
    public const string Name = "tutor";

    public static SceneObject Run(string text) => TutorialScript.Run(Name, text, "uid", "quest");

    /// <summary>Returns the current value of an expression.</summary>
    public static object Evaluate(string text)
    {
        var script = Run("If " + text);
        var runner = script.GetComponent<ScriptRunner>();
        object value = runner.Graph.Nodes.OfType<If>().Single().Inputs[0].GetValue(new Flow(runner));
        script.Destroy();
        return value;
    }

    /// <summary>Runs a node directly, because no script can name it.</summary>
    public static T RunNode<T>(T node)
        where T : TutorialUnit
    {
        var runner = new SceneObject(Name).AddComponent<ScriptRunner>();
        runner.Graph = new();
        runner.Graph.AddNode(node);
        runner.Graph.Start = node.Entries[0];
        return node;
    }
}
