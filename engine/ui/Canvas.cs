namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// The root of an interface tree, with the size of the window. With <see cref="OverrideSorting"/>, a canvas further
/// down the tree draws its part in front of or behind the others.
/// </summary>
public sealed class Canvas : Component
{
    static readonly List<Canvas> AllEnabled = [];
    static readonly List<Graphic> Ordered = [];
    static bool _isOrderValid;

    bool _overrideSorting;
    bool _ignoresMasks;
    int _sortingLayer;
    int _order;

    /// <summary>The position among all canvases in the order of the tree.</summary>
    int _treeIndex;

    public int SortingLayer
    {
        get => _sortingLayer;
        set
        {
            _sortingLayer = value;
            MarkTreeChanged();
        }
    }

    /// <summary>
    /// The drawing order within the sorting layer. Canvases with equal values are drawn in the order of the tree.
    /// </summary>
    public int Order
    {
        get => _order;
        set
        {
            _order = value;
            MarkTreeChanged();
        }
    }
    public bool OverrideSorting
    {
        get => _overrideSorting;
        set
        {
            _overrideSorting = value;
            MarkTreeChanged();
        }
    }

    /// <summary>
    /// If true, the masks above do not clip this canvas, so that a tooltip or the list of a dropdown can extend beyond
    /// them. Only works with <see cref="OverrideSorting"/>.
    /// </summary>
    public bool IgnoresMasks
    {
        get => _ignoresMasks;
        set
        {
            _ignoresMasks = value;
            MarkTreeChanged();
        }
    }

    internal static bool IgnoresMasksAbove(SceneObject o) =>
        o.GetComponent<Canvas>() is { Enabled: true, IgnoresMasks: true, HasOwnSorting: true };

    public bool IsRoot => Transform.Parent?.Object.GetComponentInParent<Canvas>() == null;
    bool HasOwnSorting => _overrideSorting || IsRoot;

    /// <summary>The canvas that hides everything behind it, such as the loading screen, or null.</summary>
    public static Canvas Cover { get; set; }

    /// <summary>The canvas that defines the sorting layer and order of this canvas.</summary>
    public Canvas SortingCanvas =>
        HasOwnSorting ? this : Transform.Parent.Object.GetComponentInParent<Canvas>().SortingCanvas;

    public bool IsCovered => Cover && SortingCanvas.Sorting.CompareTo(Cover.Sorting) < 0;

    (int, int) Sorting => (_sortingLayer, _order);

    protected override void OnEnabled()
    {
        AllEnabled.Add(this);
        MarkTreeChanged();
        if (IsRoot)
            FitToWindow();
    }

    protected override void OnDisabled()
    {
        AllEnabled.Remove(this);
        MarkTreeChanged();
    }

    /// <summary>Gives all root canvases the size of the window.</summary>
    internal static void FitAllToWindow()
    {
        foreach (var canvas in AllEnabled)
            if (canvas.IsRoot)
                canvas.FitToWindow();
    }

    void FitToWindow()
    {
        if (Object.Rect is not { } rect)
            return;
        var size = UiSpace.WindowSize;
        rect.Pivot = new(0.5f);
        rect.SizeDelta = size;
        rect.LocalScale = new(UiSpace.WorldHeight / size.Y);
        rect.AnchoredPosition = Vector2.Zero;
    }

    // ---- drawing order ----

    /// <summary>
    /// Lets the graphics be sorted again. This also updates what each of them inherits from the groups and masks above
    /// it (<see cref="Graphic.Inherited"/>).
    /// </summary>
    internal static void MarkTreeChanged() => _isOrderValid = false;

    /// <summary>The same for a change at this object. Objects of the 3D world are not sorted here.</summary>
    internal static void MarkTreeChanged(Transform changed)
    {
        if (changed is RectTransform)
            MarkTreeChanged();
    }

    /// <summary>
    /// All enabled graphics from back to front, also transparent ones. Those below an object that can be neither seen nor
    /// clicked are left out. Do not store or change the list.
    /// </summary>
    public static List<Graphic> GraphicsInDrawOrder
    {
        get
        {
            if (!_isOrderValid)
                SortGraphics();
            return Ordered;
        }
    }

    static void SortGraphics()
    {
        Ordered.Clear();

        var canvases = ListPool<Canvas>.Rent();
        foreach (var scene in Scenes.All)
        foreach (var root in scene.Roots)
            CollectCanvases(root, canvases);
        canvases.Sort(
            static (a, b) =>
            {
                int order = a.Sorting.CompareTo(b.Sorting);
                return order != 0 ? order : a._treeIndex.CompareTo(b._treeIndex);
            }
        );

        foreach (var canvas in canvases)
        {
            int first = Ordered.Count;
            CollectGraphics(canvas.Object, InheritedState.GetAbove(canvas.Object));
            for (int i = first; i < Ordered.Count; i++)
                Ordered[i].Sorting = canvas.Sorting;
        }
        ListPool<Canvas>.Return(canvases);
        ApplyOwnSortings();
        _isOrderValid = true;
    }

    /// <summary>Moves graphics with their own sorting, such as effects, in front of others with that sorting.</summary>
    static void ApplyOwnSortings()
    {
        while (true)
        {
            int from = Ordered.FindIndex(static g => g.OwnSorting != default && g.OwnSorting != g.Sorting);
            if (from < 0)
                return;

            var graphic = Ordered[from];
            Ordered.RemoveAt(from);
            graphic.Sorting = graphic.OwnSorting; // The next search does not find it again.

            int to = Ordered.Count;
            while (to > 0 && Ordered[to - 1].Sorting.CompareTo(graphic.Sorting) > 0)
                to--;
            Ordered.Insert(to, graphic);
        }
    }

    static void CollectCanvases(SceneObject root, List<Canvas> canvases)
    {
        // Most objects of the 3D world have no children. Skipping them saves the search for a canvas.
        bool hasNoInterface = root.Rect == null && root.Transform.ChildCount == 0;
        if (!root.ActiveInHierarchy || hasNoInterface)
            return;

        if (root.GetComponent<Canvas>() is { Enabled: true } canvas && canvas.HasOwnSorting)
        {
            canvas._treeIndex = canvases.Count;
            canvases.Add(canvas);
        }
        foreach (var child in root.Transform.Children)
            CollectCanvases(child.Object, canvases);
    }

    static void CollectGraphics(SceneObject root, InheritedState above)
    {
        if (!root.ActiveInHierarchy)
            return;

        var state = above.ApplyGroupsAndMasks(root);
        if (root.Graphic is { IsActiveAndEnabled: true } graphic)
        {
            graphic.Inherited = state;
            Ordered.Add(graphic);
        }

        // Skips everything below an invisible object, to save time.
        if (state.Alpha <= 0 && !state.BlocksRaycasts)
            return;

        foreach (var child in root.Transform.Children)
        {
            // SortGraphics handles canvases with their own sorting separately.
            bool hasOwnSorting = child.Object.GetComponent<Canvas>() is { Enabled: true, HasOwnSorting: true };
            if (!hasOwnSorting)
                CollectGraphics(child.Object, state);
        }
    }

    internal static void Reset()
    {
        Cover = null;
        AllEnabled.Clear();
        Ordered.Clear();
        _isOrderValid = false;
    }
}
