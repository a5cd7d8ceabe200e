namespace Korvo.Engine;

/// <summary>Defines the lighting of the scene. If there are several, the one that was enabled last applies.</summary>
public sealed class SceneLight : Component
{
    static readonly List<SceneLight> AllEnabled = [];

    readonly List<(Component Source, Lighting Lighting, float Amount)> _blends = [];
    Lighting _lighting = Lighting.Day;
    Lighting _blendedLighting = Lighting.Day;

    [Authored("Mood")]
    public Lighting Lighting
    {
        get => _lighting;
        set
        {
            _lighting = value;
            UpdateBlendedLighting();
        }
    }

    public static Lighting Current => AllEnabled.Count > 0 ? AllEnabled[^1]._blendedLighting : Lighting.Day;

    /// <summary>
    /// Blends the lighting with another one, such as for a cloud or the evening. An amount of 0 removes the blend.
    /// Without that, it remains when the source is destroyed.
    /// </summary>
    public void SetBlend(Component source, Lighting lighting, float amount)
    {
        // A changed blend keeps its position in the list, because the result depends on the order of the blends.
        int index = _blends.FindIndex(blend => blend.Source == source);
        bool exists = index >= 0;
        if (exists && amount > 0)
            _blends[index] = (source, lighting, amount);
        else if (exists)
            _blends.RemoveAt(index);
        else if (amount > 0)
            _blends.Add((source, lighting, amount));
        UpdateBlendedLighting();
    }

    void UpdateBlendedLighting()
    {
        _blendedLighting = _lighting;
        foreach (var (_, lighting, amount) in _blends)
            _blendedLighting = _blendedLighting.Lerp(lighting, amount);
    }

    protected override void OnEnabled() => AllEnabled.Add(this);

    protected override void OnDisabled() => AllEnabled.Remove(this);
}
