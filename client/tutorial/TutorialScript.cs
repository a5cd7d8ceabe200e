namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.DTO;

/// <summary>
/// Reads the scripts of tutorials, with the game's own types of nodes. Their format is described in
/// content/tutorials/README.md.
/// </summary>
public static class TutorialScript
{
    const string QuestId = "QuestId";

    /// <summary>The suffix of many node classes. Scripts leave it out.</summary>
    const string ClassSuffix = "Unit";

    static readonly Lazy<Dictionary<string, Type>> NodeTypes = new(() =>
        typeof(TutorialScript)
            .Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(ScriptNode)) && !type.IsAbstract)
            .Append(typeof(If)) // The only node of the engine that scripts name.
            .ToDictionary(type =>
                type.Name.EndsWith(ClassSuffix, StringComparison.Ordinal) ? type.Name[..^ClassSuffix.Length] : type.Name
            )
    );

    /// <summary>
    /// Runs a script on a new object with the given name. The object exists in all scenes until it is destroyed.
    /// </summary>
    /// <param name="questUid">The id of the quest's instance, which the script reads as @QuestId.</param>
    /// <param name="questId">The id of the quest's template.</param>
    public static SceneObject Run(string name, string text, string questUid, string questId)
    {
        var reader = CreateReader();
        var graph = reader.Read(name, text);
        foreach (var problem in reader.Problems)
            Faults.Report(new FormatException(problem.ToString()));

        var runner = new SceneObject(name).AddComponent<ScriptRunner>();
        Scenes.MoveObject(runner.Object, Scenes.Persistent);
        runner.Variables[QuestId] = questUid;
        foreach (var tutorial in graph.Nodes.OfType<UberTutorialUnit>())
            tutorial.SetQuestId(questId);
        runner.Graph = graph.AddTo(runner.Object); // Starts in the next frame.
        new HintCleanup(runner.Object, Game.GlobalContainer.Resolve<SpecialReactiveProperty<TutorialObject>>()).AddTo(
            runner.Object
        );
        return runner.Object;
    }

    public static ScriptReader CreateReader(Action<AuthoredValue> valueRead = null) =>
        new(NodeTypes.Value)
        {
            OnValueRead = valueRead,
            Variables = [QuestId],
            ExpandWord = ExpandShortForm,
        };

    /// <summary>
    /// Expands abbreviations into the nodes that create an object or a line of a dialogue. "CityScreenView" is a
    /// window, and "CityScreenView/craft_button" a named object in that window. "citizen_mayor:tutor.welcome.1" is a
    /// speaker and the key of his text, and "citizen_mayor/glad" also selects his mood. The last line has no button for
    /// skipping the rest.
    /// </summary>
    static string ExpandShortForm(Type expectedType, string word, bool isLast)
    {
        if (expectedType == typeof(DialogPhraseDTO) && word.Split(':') is [var speaker, var textKey])
        {
            string name = speaker.Split('/')[0] + ".name";
            string figure = "figure_" + speaker.Replace('/', '_');
            string notSkipable = isLast ? "yes" : "no";
            return $"NewDialogPhrase({textKey} {name} {figure} {GetSide(speaker)} NotSkipable={notSkipable})";
        }

        if (!expectedType.IsAssignableTo(typeof(EngineObject)))
            return null;
        return word.Split('/') is [var window, var objectName]
            ? $"GetStaticObjectFromScreen({window} {objectName})"
            : $"GetScreenObject({word})";
    }

    static string GetSide(string speaker) => speaker.StartsWith("hero", StringComparison.Ordinal) ? "left" : "right";

    /// <summary>
    /// Removes what the script has left on the screen when it ends, because no other code does that. Guided tutorials
    /// remove their own hints.
    /// </summary>
    sealed class HintCleanup(SceneObject script, SpecialReactiveProperty<TutorialObject> overlay) : IDisposable
    {
        public void Dispose()
        {
            var shown = overlay.Value.OrNull();
            if (shown == null)
                return;
            shown.HideSelector(hideSelector: true, script.Name); // Also removes the darkness.
            shown.HandPointer.StopHandAnimation(script.Name);

            bool isUsedByOtherScript = Scenes.Persistent.Roots.Any(other => other != script && UsesOverlay(other));
            if (!isUsedByOtherScript)
                shown.Deactivate();
        }

        static bool UsesOverlay(SceneObject other) =>
            other.GetComponent<ScriptRunner>() is { } runner
            && runner.Graph.Nodes.Any(node => node is ActivateTutorialObjectUnit or UberTutorialUnit);
    }
}
