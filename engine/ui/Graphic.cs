namespace Korvo.Engine;

/// <summary>Something to be seen in the interface. It says when it has changed; nothing else is drawn again.</summary>
public abstract class Graphic : Component
{
    /// <summary>
    /// What has changed since the last picture: drawn again, moved, or gone. The one who draws clears it with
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

    /// <summary>Fades the picture without touching its colour; switching the graphic on again sets it to 1.</summary>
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

    /// <summary>Whether the pointer meets this graphic or passes through it.</summary>
    public bool RaycastTarget { get; set; } = true;

    public Inherited Inherited { get; internal set; }

    /// <summary>What fades in is there before anybody can see it.</summary>
    internal bool IsSeen => Inherited.Alpha > Faintest;

    /// <summary>What a player reads in it.</summary>
    protected internal virtual object Says => null;

    /// <summary>The sorting layer and order at which it is drawn; set with the order of drawing.</summary>
    internal (int Layer, int Order) Sorting { get; set; }

    /// <summary>A depth that it asks for in place of that of its canvas; 0, 0 for none.</summary>
    internal (int Layer, int Order) OwnSorting { get; private set; }

    /// <summary>For graphics that show renderers.</summary>
    internal void SortLike(Renderer renderer)
    {
        var depth = renderer == null ? default : (renderer.SortingLayer, renderer.SortingOrder);
        if (OwnSorting == depth)
            return;
        OwnSorting = depth;
        Canvas.MarkOrder(null);
    }

    /// <summary>Room for what the painter remembers of this graphic, such as where it drew it last.</summary>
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

    /// <summary>Draws the graphic; one that <see cref="DrawsNothing"/> is not asked.</summary>
    protected internal virtual void Draw(in PaintContext to) { }

    /// <summary>
    /// It only meets the pointer and draws nothing, so nothing is drawn again where it comes, moves or goes.
    /// </summary>
    protected internal virtual bool DrawsNothing => false;

    /// <summary>How far it may be seen beyond its rectangle, in its own units.</summary>
    protected internal virtual float Outset => 0;

    public void MarkChanged()
    {
        if (_isMarked)
            return;
        _isMarked = true;
        Changed.Add(this);
    }

    /// <summary>Hands the changed graphics to <paramref name="see"/> and starts to collect anew.</summary>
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
