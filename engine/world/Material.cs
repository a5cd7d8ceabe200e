namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Named properties that define how a surface looks. Any name can be set, but only those in <see cref="Surface"/>
/// affect the rendering. Keywords are properties that are either enabled or not.
/// </summary>
public sealed class Material
{
    public enum PropertyKind
    {
        None,
        Float,
        Color,
        Vector,
        Texture,
    }

    readonly record struct Property(PropertyKind Kind, Vector4 Value, Texture Texture = null);

    static readonly Dictionary<string, Property> Globals = [];
    static readonly HashSet<string> GlobalKeywords = [];
    static int _globalVersion;

    readonly Dictionary<string, Property> _properties;
    readonly HashSet<string> _keywords;
    Surface _surface;
    int _seenChanges = -1;

    /// <summary>The initial material of a renderer.</summary>
    public static Material Default { get; } = new("Default");

    public Material(string name)
    {
        Name = name;
        _properties = [];
        _keywords = [];
    }

    /// <summary>Creates a copy that can be changed independently.</summary>
    public Material(Material from)
    {
        Name = from.Name;
        Shader = from.Shader;
        _properties = new(from._properties);
        _keywords = [.. from._keywords];
    }

    public string Name { get; init; }

    public Shader Shader
    {
        get;
        set
        {
            field = value;
            Version++;
        }
    } = Shader.Lit;

    public IReadOnlyCollection<string> Keywords => _keywords;

    /// <summary>Increases with each change that can affect the rendering.</summary>
    internal int Version { get; private set; }

    internal IEnumerable<(string Name, PropertyKind Kind, Vector4 Value)> Properties =>
        _properties.Select(p => (p.Key, p.Value.Kind, p.Value.Value));

    /// <summary>
    /// Whether the material itself defines the property. Otherwise, its value can still be a global one.
    /// </summary>
    public bool HasProperty(string name) => _properties.ContainsKey(name);

    public PropertyKind GetPropertyKind(string name) => _properties.GetValueOrDefault(name).Kind;

    public float GetFloat(string name) => GetProperty(name).Value.X;

    public void SetFloat(string name, float value) => SetProperty(name, new(PropertyKind.Float, new(value, 0, 0, 0)));

    public Vector4 GetVector(string name) => GetProperty(name).Value;

    public void SetVector(string name, Vector4 value) => SetProperty(name, new(PropertyKind.Vector, value));

    public Color GetColor(string name) => ToColor(GetProperty(name).Value);

    public void SetColor(string name, Color value) =>
        SetProperty(name, new(PropertyKind.Color, new(value.R, value.G, value.B, value.A)));

    public Texture GetTexture(string name) => GetProperty(name).Texture;

    /// <summary>Sets a texture. Its scale and offset stay the same.</summary>
    public void SetTexture(string name, Texture value)
    {
        var transform = _properties.TryGetValue(name, out var old) ? old.Value : new(1, 1, 0, 0);
        SetProperty(name, new(PropertyKind.Texture, transform, value));
    }

    /// <summary>Sets how often a texture is repeated, and where it starts.</summary>
    public void SetTextureTransform(string name, Vector2 scale, Vector2 offset) =>
        SetProperty(name, new(PropertyKind.Texture, new(scale, offset.X, offset.Y), GetTexture(name)));

    public bool IsKeywordEnabled(string keyword) => _keywords.Contains(keyword) || GlobalKeywords.Contains(keyword);

    public void SetKeyword(string keyword, bool enabled = true)
    {
        if (enabled ? _keywords.Add(keyword) : _keywords.Remove(keyword))
            Version++;
    }

    /// <summary>Sets a value for all materials that do not define it themselves.</summary>
    public static void SetGlobalFloat(string name, float value) =>
        SetGlobalProperty(name, new(PropertyKind.Float, new(value, 0, 0, 0)));

    public static void SetGlobalVector(string name, Vector4 value) =>
        SetGlobalProperty(name, new(PropertyKind.Vector, value));

    public static void SetGlobalColor(string name, Color value) =>
        SetGlobalProperty(name, new(PropertyKind.Color, new(value.R, value.G, value.B, value.A)));

    public static void SetGlobalTexture(string name, Texture value) =>
        SetGlobalProperty(name, new(PropertyKind.Texture, new(1, 1, 0, 0), value));

    public static float GetGlobalFloat(string name) => Globals.GetValueOrDefault(name).Value.X;

    public static Vector4 GetGlobalVector(string name) => Globals.GetValueOrDefault(name).Value;

    public static bool IsGlobalKeywordEnabled(string keyword) => GlobalKeywords.Contains(keyword);

    public static void SetGlobalKeyword(string keyword, bool enabled = true)
    {
        if (enabled ? GlobalKeywords.Add(keyword) : GlobalKeywords.Remove(keyword))
            _globalVersion++;
    }

    /// <summary>The properties that affect the rendering. They are only read again after a change.</summary>
    internal Surface Surface
    {
        get
        {
            // Both numbers only grow, so an equal sum means that there was no change.
            if (_seenChanges == Version + _globalVersion)
                return _surface;
            _seenChanges = Version + _globalVersion;
            _surface = Surface.FromMaterial(this);
            return _surface;
        }
    }

    internal void SetProperty(string name, PropertyKind kind, Vector4 value) =>
        SetProperty(name, new Property(kind, value));

    internal bool TryGetVector(string name, out Vector4 value)
    {
        bool isSet = _properties.TryGetValue(name, out var property) || Globals.TryGetValue(name, out property);
        value = property.Value;
        return isSet;
    }

    Property GetProperty(string name) =>
        _properties.TryGetValue(name, out var own) ? own : Globals.GetValueOrDefault(name);

    void SetProperty(string name, Property value)
    {
        if (_properties.TryGetValue(name, out var now) && now == value)
            return;
        _properties[name] = value;
        Version++;
    }

    static void SetGlobalProperty(string name, Property value)
    {
        if (Globals.TryGetValue(name, out var now) && now == value)
            return;
        Globals[name] = value;
        _globalVersion++;
    }

    static Color ToColor(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    internal static void Reset()
    {
        Globals.Clear();
        GlobalKeywords.Clear();
        _globalVersion++;
    }

    public override string ToString() => Name;
}
