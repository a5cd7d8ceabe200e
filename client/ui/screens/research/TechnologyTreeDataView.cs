/*
 * Builds its content in two rounds of asynchronous loading, started by the first TechnologyTree
 * that reaches SetOutput. CreateTree loads the nodes into their cells. OnAllNodesLoaded then
 * measures the columns, raises ContentSizeUpdated and starts CreateLines, and OnLinesLoadComplete
 * ends the loading state and raises OnCompleteUpdate. Both rounds meet in _createdNodes, which is
 * filled as nodes load, keeps the lines that leave each node, and is read by UpdateTree, the
 * lookups and the line drawing. TechnologyScreenView copies the column lists when
 * ContentSizeUpdated is raised.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Game.Technology;
using Korvo.Logging;

/// <summary>
/// Draws a research tree on a grid of cells from the template, with a node for each technology and lines between
/// connected ones. The tree is created once. Later updates change only levels and colours.
/// </summary>
public sealed class TechnologyTreeDataView : AbstractDataView, IPrefabSpawner, IAssetBundleSoure
{
    static readonly Color _disabledLineColor = new(158 / 255f, 139 / 255f, 150 / 255f);
    static readonly Color _enabledLineColor = new(147 / 255f, 191 / 255f, 186 / 255f);

    /// <summary>The rows of the grid, with their cells as children. The first child is not part of the grid.</summary>
    [Authored("content")]
    RectTransform _contentTransform;

    [Authored("lines")]
    RectTransform _linesTransform;

    [Authored("loading")]
    SceneObject _loadingObject;

    [Authored("item")]
    ContentReference _nodePrefab;

    [Authored("root"), Optional]
    ContentReference _rootNodePrefab;

    [Authored("small"), Optional]
    ContentReference _smallNodePrefab;

    [Authored("faction"), Optional]
    ContentReference _factionNodePrefab;

    [Authored("blank"), Optional]
    ContentReference _emptyNodePrefab;

    [Authored("line")]
    ContentReference _connectionPrefab;

    [Authored("spawner")]
    string _spanwerName = "";

    /// <summary>
    /// Keyed by Scheme.Id, in the order in which the nodes finished loading.
    /// </summary>
    readonly OrderedDictionary<string, NodeObject> _createdNodes = [];
    /// <summary>
    /// The right edge of each column, summed from the left. OnAllNodesLoaded appends to this list
    /// and to _columnPositions without clearing them, which relies on the tree being created once.
    /// </summary>
    readonly List<float> _columnSizes = [];
    readonly List<float> _columnPositions = [];
    List<List<Transform>> _gridTransforms = [];
    SubDataViewModel _subDataModel;
    SpecialReactiveProperty<SceneCanvas> _sceneCanvas;
    readonly ElementPlaces _elementPlaces;
    bool _isTreeCreated;

    /// <summary>Called when the sizes of the columns are known.</summary>
    public Action ContentSizeUpdated;

    public event Action OnCompleteUpdate;
    public event Action<int, SceneObject> OnObjectAdded;
    /// <summary>
    /// Subscribers to this event and to OnObjectRemoved are discarded: nodes are neither reserved
    /// nor removed here, so there is nothing to report.
    /// </summary>
    public event Action<int> OnObjectReserved
    {
        add { }
        remove { }
    }
    public event Action<int, SceneObject> OnObjectRemoved
    {
        add { }
        remove { }
    }
    public event Action<string, RectTransform> RegisterTransform;
    public event Action<string> UnregisterTransform;

    /// <summary>
    /// Assigned here because a field initializer cannot refer to the instance methods that serve as
    /// callbacks.
    /// </summary>
    public TechnologyTreeDataView() => _elementPlaces = new(UpdateRectTransformName, UnregisterRectTransformName);

    [Inject]
    void ConstructTree(SpecialReactiveProperty<SceneCanvas> sceneCanvas) => _sceneCanvas = sceneCanvas;

    public bool IsAllLoaded { get; private set; }

    /// <summary>
    /// Returns the list itself, which is empty until all nodes have loaded. A caller that keeps the
    /// values should copy them, as TechnologyScreenView does.
    /// </summary>
    public List<float> GetColumnSizes() => _columnSizes;

    public List<float> GetColumnPositions() => _columnPositions;

    public Vector2 GetContentSize() => _contentTransform.Size;

    [Unused]
    public List<ContentReference> GetAssetReferences() =>
        [_emptyNodePrefab, _nodePrefab, _rootNodePrefab, _connectionPrefab];

    /// <summary>
    /// Returns null for an unknown id or a node that has not loaded. A null id is replaced first,
    /// because a dictionary lookup with a null key throws.
    /// </summary>
    public RectTransform GetNodeTransform(string nodeId) =>
        _createdNodes.GetValueOrDefault(nodeId ?? "")?.nodeObject.Rect;

    /// <summary>Returns the leftmost technology that is not at its maximum level; null if there is none.</summary>
    public RectTransform GetLastLearnedTransform() =>
        _createdNodes
            .Values.Where(node => !node.nodeInfo.IsMaxLevelReached)
            .MinBy(node => node.nodeInfo.Scheme.Column)
            ?.nodeObject.Rect;

    /// <summary>Unregisters the names of all elements, and removes the listeners.</summary>
    public void ClearTransform()
    {
        // Must come before the listeners are dropped: names are unregistered by raising
        // UnregisterTransform, which would reach nobody afterwards.
        _elementPlaces.Clear();
        RegisterTransform = null;
        UnregisterTransform = null;
    }

    protected override void Created()
    {
        _subDataModel = Object.GetComponentInParent<SubDataViewModel>();
        base.Created();
    }

    /// <summary>
    /// Makes up for a call that CorrectLinesPosition ignored because the lines finished loading
    /// while the view was inactive.
    /// </summary>
    protected override void OnEnabled() => CorrectLinesPosition();

    // DataName is not a path here: the nodes use it to find their own data.
    protected override void UpdateData() => SetOutput(_subDataModel.Object);

    protected override void SetOutput(object obj)
    {
        if (obj is not TechnologyTree tree)
            return;

        if (_isTreeCreated)
            UpdateTree(tree);
        else
            CreateTree(tree);
    }

    // ---- nodes ----

    void CreateTree(TechnologyTree tree)
    {
        // Set before anything has loaded, so that data arriving in the meantime goes to UpdateTree
        // and does not start a second set of nodes.
        _isTreeCreated = true;
        _gridTransforms = [.. _contentTransform.Children.Skip(1).Select(row => row.Children.ToList())];
        var loads = new AsyncOperationList();
        loads.SetCompleteDelegate(OnAllNodesLoaded);

        int maxColumn = 0;
        foreach (var technology in tree.TechnologyItems)
        {
            int row = technology.Scheme.Row;
            int column = technology.Scheme.Column;
            maxColumn = Math.Max(maxColumn, column);
            // The row is tested before it is used as an index to count its cells. A technology
            // outside the grid is logged and gets no node, and the others still load.
            if (row < 0 || row >= _gridTransforms.Count || column < 0 || column >= _gridTransforms[row].Count)
            {
                VantorLog.LogError(LogCategory.DATA_VIEW, $"Node have wrong position {row} {column}");
                continue;
            }

            var prefab = GetPrefabReference(technology.Configs[0].TechNodeType, technology.IsSmall);
            loads.RegisterDelegate(
                ResourceManager
                    .Instance.Instantiate(prefab, new InstantiationParameters(_gridTransforms[row][column]))
                    .AddToSelf(),
                task => OnNodeLoadComplete(technology, task.Handle.Result)
            );
        }

        // Hides the columns behind the last technology.
        foreach (var row in _gridTransforms)
        foreach (var cell in row.Skip(maxColumn + 1))
            cell.Object.SetActive(false);
        loads.CanFinish();
    }

    /// <summary>
    /// The size matters only for types without a case of their own. An optional prefab that the
    /// template leaves out falls back to the normal node, so a small technology without a small
    /// prefab is still drawn.
    /// </summary>
    ContentReference GetPrefabReference(TechNodeType type, bool isSmall) =>
        type switch
        {
            TechNodeType.Empty => _emptyNodePrefab,
            TechNodeType.FactionRoot => _rootNodePrefab,
            TechNodeType.Faction => _factionNodePrefab,
            _ => isSmall ? _smallNodePrefab : _nodePrefab,
        } ?? _nodePrefab;

    /// <summary>
    /// A node that failed to load is left out of _createdNodes, so lookups, updates and lines pass
    /// over it.
    /// </summary>
    void OnNodeLoadComplete(TechnologyItem technology, SceneObject instance)
    {
        if (instance == null)
            return;

        instance.Rect.AnchoredPosition = default;
        instance.GetComponent<SubDataViewModel>().SetData(technology, DataName);
        _createdNodes[technology.Scheme.Id] = new() { nodeInfo = technology, nodeObject = instance };
        _elementPlaces.Subscribe(
            instance.GetComponent<TransformDataView>(),
            instance.GetComponentsInChildren<IPrefabSpawner>()
        );
        // The position is 0 for each node, so listeners cannot tell nodes apart by it.
        OnObjectAdded?.Invoke(0, instance);
    }

    /// <summary>
    /// Puts the name of the spawner in front: element "icon" of spawner "tree" becomes "tree_icon".
    /// UnregisterRectTransformName has to build the same key.
    /// </summary>
    void UpdateRectTransformName(string name, RectTransform place)
    {
        if (_spanwerName != "")
            RegisterTransform?.Invoke($"{_spanwerName}_{name}", place);
    }

    void UnregisterRectTransformName(string name) => UnregisterTransform?.Invoke($"{_spanwerName}_{name}");

    void OnAllNodesLoaded()
    {
        if (!IsAlive)
            return;

        // The cell positions are read right below, so the layout cannot wait for its normal pass.
        UiLayout.RebuildNow(_contentTransform);
        // The first row stands for all rows, and needs at least two cells to give a distance.
        var positions = _gridTransforms[0].ConvertAll(cell => ((RectTransform)cell).AnchoredPosition.X);
        float distance = positions[1] - positions[0];
        float rightEdge = 0;
        for (int column = 0; column < positions.Count; column++)
        {
            // The first and the last column also contain the margin of the tree.
            bool isOuter = column == 0 || column == positions.Count - 1;
            // Cells in the middle of their columns at 150, 350, 550 and 750 give a distance of
            // 200. The outer columns are 100 + 150 = 250 wide and the inner ones 200, so the right
            // edges are 250, 450, 650 and 900.
            rightEdge += isOuter ? distance / 2 + positions[0] : distance;
            _columnSizes.Add(rightEdge);
            _columnPositions.Add(positions[column]);
        }

        // Raised before the lines exist, so that the screen can place its background and scroll
        // while they load.
        ContentSizeUpdated?.Invoke();
        CreateLines();
    }

    void UpdateTree(TechnologyTree tree)
    {
        foreach (var technology in tree.TechnologyItems)
        {
            if (!_createdNodes.TryGetValue(technology.Scheme.Id, out var node))
                continue;

            node.nodeInfo = technology;
            node.nodeObject.GetComponent<SubDataViewModel>().SetData(technology, DataName);
        }
        UpdateLineColors();
    }

    // ---- lines ----

    void CreateLines()
    {
        // Connections to a technology without a node are skipped. Nodes in one row are joined by a
        // single line, others by three parts that form a step.
        var loads = new AsyncOperationList();
        loads.SetCompleteDelegate(OnLinesLoadComplete);
        foreach (var node in _createdNodes.Values)
        foreach (string id in node.nodeInfo.Scheme.ConnectedTo)
        {
            if (!_createdNodes.TryGetValue(id, out var target))
                continue;

            bool isInSameRow = target.nodeInfo.Scheme.Row == node.nodeInfo.Scheme.Row;
            if (isInSameRow)
            {
                Connect(node, target, id, id, NodeConectionType.SolidLine);
                continue;
            }

            // Relies on the three parts having consecutive enum values. The suffix, such as "_0"
            // for StartPart, keeps the parts from overwriting each other in createdConnections,
            // while UsedKey keeps the plain id by which UpdateLineColors finds the target.
            for (var part = NodeConectionType.StartPart; part <= NodeConectionType.EndPart; part++)
                Connect(node, target, id, $"{id}_{part - NodeConectionType.StartPart}", part);
        }
        loads.CanFinish();

        void Connect(NodeObject from, NodeObject to, string id, string key, NodeConectionType type) =>
            loads.RegisterDelegate(
                ResourceManager
                    .Instance.Instantiate(_connectionPrefab, new InstantiationParameters(_linesTransform))
                    .AddToSelf(),
                task =>
                {
                    if (task.Handle.Result is not { } line)
                        return;
                    from.createdConnections[key] = new()
                    {
                        UsedKey = id,
                        Type = type,
                        connectionTransform = line.Rect,
                        outputNode = from.nodeObject.GetComponent<TechnologyNodeWidget>(),
                        inputNode = to.nodeObject.GetComponent<TechnologyNodeWidget>(),
                    };
                }
            );
    }

    void OnLinesLoadComplete()
    {
        if (!IsAlive)
            return;

        _loadingObject.SetActive(false);
        // Set before OnCompleteUpdate is raised, so that its listeners already see the finished
        // state.
        IsAllLoaded = true;
        CorrectLinesPosition();
        UpdateLineColors();
        OnCompleteUpdate?.Invoke();
    }

    /// <summary>Updates the lines in the next frame, after the layout.</summary>
    void CorrectLinesPosition()
    {
        if (!_isTreeCreated || !Object.ActiveInHierarchy)
            return;

        Clock.NextFrame(
            () =>
            {
                foreach (var node in _createdNodes.Values)
                foreach (var connection in node.createdConnections.Values)
                    SetLinePosition(connection);
            },
            this
        );
    }

    /// <summary>
    /// From an output at (100, 300) to an input at (300, 200), the middle is 200. The parts run to
    /// (200, 300), then down to (200, 200), then to (300, 200). The middle part has the direction
    /// (0, -100), so it is 100 long and turned by -90 degrees.
    /// </summary>
    void SetLinePosition(NodeConnection connection)
    {
        Vector3 output = connection.outputNode.OtputPoint.Position;
        Vector3 input = connection.inputNode.InputPoint.Position;
        float middle = output.X + (input.X - output.X) * 0.5f;
        var (start, end) = connection.Type switch
        {
            NodeConectionType.SolidLine => (output, input),
            NodeConectionType.StartPart => (output, output with { X = middle }),
            NodeConectionType.MiddlePart => (output with { X = middle }, new(middle, input.Y, output.Z)),
            NodeConectionType.EndPart => (new(middle, input.Y, output.Z), input),
            _ => default,
        };

        var line = connection.connectionTransform;
        var direction = end - start;
        line.Position = start;
        // The points are in world units, but the size of the line is in local ones. At a combined
        // scale of 2, a distance of 100 needs a size of 50.
        float scale = _sceneCanvas.Value.CanvasScale * Object.GetComponentInParent<Room>().Transform.LocalScale.X;
        line.SetSize(line.Size with { X = direction.Length() / scale });
        line.LocalEuler = new(0, 0, float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X)));
    }

    /// <summary>Highlights the lines to technologies that can be learned, or are fully learned.</summary>
    void UpdateLineColors()
    {
        foreach (var node in _createdNodes.Values)
        foreach (var connection in node.createdConnections.Values)
            if (
                _createdNodes.TryGetValue(connection.UsedKey, out var target)
                && connection.connectionTransform.Object.GetComponentInChildren<Image>() is { } image
            )
                image.Color = target.nodeInfo.IsRequirementsComplete ? _enabledLineColor : _disabledLineColor;
    }
}
