namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Runs a navigation graph while its scene object exists. Graph files are instantiated by their address, like
/// templates.
/// </summary>
public sealed class NavigationGraph : Component
{
    public NavGraph Graph { get; private set; }

    /// <summary>Creates a reader that knows the game's types of nodes.</summary>
    /// <param name="valueRead">Receives each value, for checks of the content.</param>
    public static NavGraphReader CreateReader(Action<AuthoredValue> valueRead = null) =>
        new(
            new Dictionary<string, Func<Node>>
            {
                ["node"] = () => new KorvoUINode(),
                ["screen"] = () => new KorvoUIScreenNode(),
                ["popup"] = () => new KorvoUIPopupNode(),
            }
        )
        {
            OnValueRead = valueRead,
        };

    void ActivateGraph(NavGraph graph)
    {
        Graph = graph;
        // The avoided loop leads from a node to itself.
        Graph.LoopAvoided += (node, eventName) =>
            VantorLog.PrecreatedLogs.SendNavigationInfinityNodeLoopLog(node.Name, node.Name, eventName);
        Graph.Activate();
    }

    protected override void Destroyed() => Graph?.Deactivate();

    /// <summary>Loads graph files as templates.</summary>
    public sealed class Loader : IContentLoader
    {
        public bool CanLoad(Type assetType) => assetType == typeof(Template);

        public bool CanRead(string extension) => extension == ".graph";

        public object Load(ContentFile file, Type assetType) => new GraphTemplate(file);
    }

    sealed class GraphTemplate(ContentFile file) : Template
    {
        // Nodes have state, so each instance reads the graph again.
        protected override SceneObject Build(Transform parent)
        {
            var reader = CreateReader();
            var graph = reader.Read(file.Address + file.Extension, System.Text.Encoding.UTF8.GetString(file.Bytes));
            foreach (var problem in reader.Problems)
                Faults.Report(new FormatException(problem.ToString()));
            var instance = new SceneObject(file.Address, parent);
            instance.AddComponent<NavigationGraph>().ActivateGraph(graph);
            return instance;
        }
    }
}
