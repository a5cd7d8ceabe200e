namespace Korvo.Engine;

/// <summary>Something visible in the interface. Only graphics that report a change are drawn again.</summary>
public abstract class Graphic : Component
{
    /// <summary>
    /// The graphics that have changed, moved or disappeared since the last frame. The painter empties the list with
    /// <see cref="TakeChanges"/>.
    /// </summary>
    static readonly List<Graphic> Changed = [];

    const float Faintest = 0.1f;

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

    /// <summary>Fades the graphic without changing its colour. Enabling the graphic resets this to 1.</summary>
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

    /// <summary>Whether the graphic is hit by the pointer or lets it pass through.</summary>
    public bool RaycastTarget { get; set; } = true;

    public Inherited Inherited { get; internal set; }

    /// <summary>False while the graphic is too transparent to be seen, such as at the beginning of a fade.</summary>
    internal bool IsSeen => Inherited.Alpha > Faintest;

    /// <summary>
    /// What the player recognizes in this graphic, such as its text. It is only compared, to notice changes.
    /// </summary>
    protected internal virtual object Says => null;

    /// <summary>
    /// The sorting layer and order at which it is drawn. <see cref="Canvas"/> sets them when it sorts the graphics.
    /// </summary>
    internal (int Layer, int Order) Sorting { get; set; }

    /// <summary>A sorting that replaces that of the canvas; (0, 0) for none.</summary>
    internal (int Layer, int Order) OwnSorting { get; private set; }

    /// <summary>For a graphic that shows a renderer: uses the renderer's sorting as <see cref="OwnSorting"/>.</summary>
    internal void SortLike(Renderer renderer)
    {
        var depth = renderer == null ? default : (renderer.SortingLayer, renderer.SortingOrder);
        if (OwnSorting == depth)
            return;
        OwnSorting = depth;
        Canvas.MarkOrder(null);
    }

    /// <summary>Data that the painter keeps for this graphic, such as where it was drawn last.</summary>
    public object PainterState;

    protected override void OnEnabled()
    {
        _renderAlpha = 1;
        Canvas.MarkOrder(null);
        MarkChanged();
    }

    protected override void OnDisabled()
    {
        Canvas.MarkOrder(null);
        MarkChanged();
    }

    protected override void RectChanged() => MarkChanged();

    /// <summary>Draws the graphic. Not called if <see cref="DrawsNothing"/> is true.</summary>
    protected internal virtual void Draw(in PaintContext to) { }

    /// <summary>
    /// True for a graphic that only receives the pointer. Nothing is drawn again when it appears, moves or disappears.
    /// </summary>
    protected internal virtual bool DrawsNothing => false;

    /// <summary>How far the drawing may reach beyond the rectangle, in the object's own units.</summary>
    protected internal virtual float Outset => 0;

    public void MarkChanged()
    {
        if (_isMarked)
            return;
        _isMarked = true;
        Changed.Add(this);
    }

    /// <summary>Passes each changed graphic to <paramref name="see"/> and empties the list.</summary>
    public static void TakeChanges(Action<Graphic> see)
    {
        for (int i = 0; i < Changed.Count; i++)
        {
            Changed[i]._isMarked = false;
            see?.Invoke(Changed[i]);
        }
        Changed.Clear();
    }

    internal static void Reset() => Changed.Clear();
}
