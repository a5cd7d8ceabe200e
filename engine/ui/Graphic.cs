namespace Korvo.Engine;

/// <summary>A visible component of the interface. A frame only draws the graphics that have changed.</summary>
public abstract class Graphic : Component
{
    /// <summary>
    /// The graphics that have changed, moved or disappeared since the last frame. <see cref="ProcessChanges"/> clears
    /// the list.
    /// </summary>
    static readonly List<Graphic> Changed = [];

    const float MinVisibleAlpha = 0.1f;

    Color _color = Color.White;
    float _renderAlpha = 1;
    bool _isMarked;

    public Color Color
    {
        get => _color;
        set
        {
            if (_color == value)
                return;
            _color = value;
            MarkChanged();
        }
    }

    /// <summary>
    /// Fades the graphic without changing its colour. Enabling the graphic resets this to 1. A <see cref="CanvasGroup"/>
    /// fades everything below it.
    /// </summary>
    public float RenderAlpha
    {
        get => _renderAlpha;
        set
        {
            if (_renderAlpha == value)
                return;
            _renderAlpha = value;
            MarkChanged();
        }
    }

    /// <summary>Whether the graphic receives pointer events. Otherwise they go to the graphic behind it.</summary>
    public bool RaycastTarget { get; set; } = true;

    public InheritedState Inherited { get; internal set; }

    /// <summary>
    /// False while the groups above make the graphic too transparent to be seen, for example at the start of a fade-in.
    /// </summary>
    internal bool IsVisible => Inherited.Alpha > MinVisibleAlpha;

    /// <summary>
    /// What the player can read or recognise here, such as a text. When it changes, <see cref="TapFilter"/> gives him
    /// time to read.
    /// </summary>
    protected internal virtual object VisibleContent => null;

    /// <summary>The sorting layer and order. Set by <see cref="Canvas"/> when it sorts the graphics.</summary>
    internal (int Layer, int Order) Sorting { get; set; }

    /// <summary>Replaces the sorting of the canvas. (0, 0) means that the graphic uses that of its canvas.</summary>
    internal (int Layer, int Order) OwnSorting { get; private set; }

    /// <summary>
    /// Uses the sorting of the renderer that this graphic shows. Without a renderer, or if its sorting is (0, 0), the
    /// graphic uses that of its canvas.
    /// </summary>
    internal void UseSortingOf(Renderer renderer)
    {
        var sorting = renderer == null ? default : (renderer.SortingLayer, renderer.SortingOrder);
        if (OwnSorting == sorting)
            return;
        OwnSorting = sorting;
        Canvas.MarkTreeChanged();
    }

    /// <summary>
    /// Data of the <see cref="UiPainter"/> about this graphic, such as the area where it was last drawn.
    /// </summary>
    internal object PainterState;

    protected override void OnEnabled()
    {
        _renderAlpha = 1; // Undoes a fade from before the graphic was disabled.
        Canvas.MarkTreeChanged();
        MarkChanged();
    }

    protected override void OnDisabled()
    {
        Canvas.MarkTreeChanged();
        MarkChanged();
    }

    protected override void RectChanged() => MarkChanged();

    /// <summary>Draws the graphic. Not called if <see cref="DrawsNothing"/> is true.</summary>
    protected internal virtual void Draw(in PaintContext context) { }

    /// <summary>True for an invisible graphic that only receives pointer events. Its changes need no drawing.</summary>
    protected internal virtual bool DrawsNothing => false;

    /// <summary>How far the drawing can extend beyond the rectangle, in local units.</summary>
    protected internal virtual float Outset => 0;

    /// <summary>
    /// Draws this graphic again in the next frame. Most properties mark what they change. Code that changes a field
    /// calls the method for what depends on it:
    /// <code>
    /// the look of this graphic                    Graphic.MarkChanged
    /// the quads of a MeshGraphic                  MeshGraphic.MarkShapeChanged
    /// the look of an object and all below it      Transform.MarkGraphicsChanged
    /// a position, rotation or scale               Transform.MarkTransformChanged
    /// a rectangle's size, and so its position     RectTransform.MarkRectChanged
    /// what a layout group reads                   UiLayout.MarkForLayout
    /// the tree, its groups, masks and sorting     Canvas.MarkTreeChanged
    /// </code>
    /// </summary>
    public void MarkChanged()
    {
        if (_isMarked)
            return;
        _isMarked = true;
        Changed.Add(this);
    }

    /// <summary>Calls the callback, if any, for each changed graphic, and clears the list.</summary>
    public static void ProcessChanges(Action<Graphic> onChanged)
    {
        for (int i = 0; i < Changed.Count; i++)
        {
            Changed[i]._isMarked = false;
            onChanged?.Invoke(Changed[i]);
        }
        Changed.Clear();
    }

    internal static void Reset() => ProcessChanges(onChanged: null);
}
