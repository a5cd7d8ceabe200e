namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Makes an object visible in the 3D world. Its materials can be shared with other renderers, or be its own copies.
/// </summary>
public abstract class Renderer : Component
{
    internal static readonly List<Renderer> AllEnabled = [];

    Material[] _materials = [Material.Default];
    bool _areOwn;

    public bool CastsShadows { get; set; } = true;

    /// <summary>
    /// In the interface: the sorting layer, as for a canvas. While this and <see cref="SortingOrder"/> are 0, the
    /// renderer is drawn at its place in the tree.
    /// </summary>
    public int SortingLayer { get; set; }

    /// <summary>In the world, transparent objects with a higher order are drawn later.</summary>
    public int SortingOrder { get; set; }

    /// <summary>
    /// One material for each slot. The first one is drawn. The others only define colours for the
    /// <see cref="MeshTint"/>s. A change of a material affects all renderers that share it.
    /// </summary>
    public Material[] SharedMaterials
    {
        get => _materials;
        set
        {
            _materials = value;
            _areOwn = false;
        }
    }

    public Material SharedMaterial
    {
        get => _materials.Length > 0 ? _materials[0] : null;
        set => SharedMaterials = [value];
    }

    /// <summary>
    /// This renderer's own materials, copied from the shared ones on first use. Those that are assigned are not copied,
    /// so no other renderer may use them.
    /// </summary>
    public Material[] Materials
    {
        get
        {
            if (_areOwn)
                return _materials;
            _materials = Array.ConvertAll(_materials, m => m == null ? null : new Material(m));
            _areOwn = true;
            return _materials;
        }
        set
        {
            _materials = value;
            _areOwn = true;
        }
    }

    public Material Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set => Materials = [value];
    }

    /// <summary>The component that draws this renderer together with others; null if it is drawn alone.</summary>
    internal Component Batch { get; set; }

    /// <summary>Updates and returns the draw call for this renderer alone; null if there is nothing to draw.</summary>
    internal abstract DrawGroup UpdateGroup();

    internal virtual Surface Surface => SharedMaterial?.Surface ?? Surface.Default;

    /// <summary>The material's surface, multiplied by a colour.</summary>
    private protected Surface GetTintedSurface(Color color)
    {
        var surface = SharedMaterial?.Surface ?? Surface.Default;
        return surface with { Color = surface.Color * new Vector4(color.R, color.G, color.B, color.A) };
    }

    private protected Surface GetUnlitSurface(Color color) => GetTintedSurface(color) with { IsUnlit = true };

    protected override void OnEnabled() => AllEnabled.Add(this);

    protected override void OnDisabled() => AllEnabled.Remove(this);
}
