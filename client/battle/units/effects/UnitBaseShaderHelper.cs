namespace Korvo.Battle;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Logging;

/// <summary>Changes the shading of a whole unit for a while: a light along its outline, or transparency.</summary>
public sealed class UnitBaseShaderHelper : Component
{
    const string UseRimLight = "_UseRimLight";

    /// <summary>The properties of the light. All of them are numbers, except for its colour.</summary>
    static readonly string[] ALL_RIMLIGHT_SETTINGS =
    [
        UseRimLight,
        "_RimLightColor",
        "_RimLightSize",
        "_RimLightBlend",
        "_RimLightScale",
        "_RimLightPower",
    ];

    /// <summary>A material property that changes to another value and back.</summary>
    /// <param name="Original">The value without any rim light, to which the property returns.</param>
    /// <param name="Start">The value when this change began. Another change may have been in progress.</param>
    record struct PropertyChange(
        Material Material,
        string Name,
        Material.PropertyKind Kind,
        Vector4 Original,
        Vector4 Start,
        Vector4 To
    );

    readonly List<PropertyChange> _changes = [];
    readonly List<PropertyChange> _previousChanges = [];
    List<Material> _materials = [];
    DummyBattleUnitController _dummyController;
    float _seconds;
    float _fadeInTime;
    float _holdTime;
    float _fadeOutTime;
    bool _isPlaying;

    protected override void Started()
    {
        _dummyController = GetComponent<DummyBattleUnitController>();
        _dummyController?.IsModelLoaded.Subscribe(OnModelChanged);
    }

    protected override void Destroyed() => _dummyController?.IsModelLoaded.Unsubscribe(OnModelChanged);

    /// <summary>All visible materials of an object, except for those of particles.</summary>
    public static List<Material> CollectMaterials(SceneObject root)
    {
        List<Material> materials = [];
        foreach (var renderer in root.GetComponentsInChildren<Renderer>(includeInactive: false))
            if (renderer is not ParticleSystem)
                materials.AddRange(renderer.Materials.Where(material => material != null));
        return materials;
    }

    /// <summary>
    /// Fades the rim light to the given values, keeps them for a while, and fades it back. If the light was already
    /// changing, it returns to the values from before both animations.
    /// </summary>
    public void RimLightAnimation(
        Dictionary<string, object> settings,
        float setRimLightTime,
        float rimLightTime,
        float removeRimLightTime
    )
    {
        _fadeInTime = setRimLightTime;
        _holdTime = rimLightTime;
        _fadeOutTime = removeRimLightTime;
        _seconds = 0;

        _previousChanges.Clear();
        if (_isPlaying)
            _previousChanges.AddRange(_changes);
        _changes.Clear();

        foreach (string name in settings.Keys)
        {
            if (!ALL_RIMLIGHT_SETTINGS.Contains(name))
                VantorLog.LogError(LogCategory.BATTLE, "Unknown rim light setting " + name);
        }

        foreach (var material in _materials)
        {
            material.SetFloat(UseRimLight, 1);
            foreach (string name in ALL_RIMLIGHT_SETTINGS)
            {
                if (name == UseRimLight)
                    continue; // set above, and again when the light has faded out

                if (settings.TryGetValue(name, out object value))
                    StartChange(material, name, value);
                else if (FindPreviousChange(material, name) >= 0)
                    StartChange(material, name, GetValue(material, name)); // Stays as it is until the light fades out.
            }
        }

        _isPlaying = true;
        Frame();
    }

    /// <summary>Makes the unit transparent, with these blend factors.</summary>
    /// <param name="value">Added to the opacity: -0.5 leaves half of it.</param>
    public void MakeInvisible(int srcBlend, int dstBlend, float value) => SetBlending(srcBlend, dstBlend, value);

    /// <summary>Restores the blend factors of an opaque material.</summary>
    public void MakeVisible() => SetBlending(srcBlend: 1, dstBlend: 0, addedOpacity: 0);

    void SetBlending(int srcBlend, int dstBlend, float addedOpacity)
    {
        foreach (var material in _materials)
        {
            material.SetFloat("_SrcBlend", srcBlend);
            material.SetFloat("_DstBlend", dstBlend);
            material.SetFloat("_UseAlphaCorrector", addedOpacity);
        }
    }

    protected override void Frame()
    {
        if (!_isPlaying)
            return;

        float fadeOutSeconds = _seconds - _fadeInTime - _holdTime; // Negative before the light fades out.
        bool isFadingOut = fadeOutSeconds > 0;
        // Rises from 0 to 1, and falls back when the light fades out.
        float strength = isFadingOut
            ? 1 - GetFraction(fadeOutSeconds, _fadeOutTime)
            : GetFraction(_seconds, _fadeInTime);

        foreach (var change in _changes)
        {
            var weakest = isFadingOut ? change.Original : change.Start;
            var value = Vector4.Lerp(weakest, change.To, strength);
            if (change.Kind == Material.PropertyKind.Color)
                change.Material.SetColor(change.Name, new(value.X, value.Y, value.Z, value.W));
            else
                change.Material.SetFloat(change.Name, value.X);
        }

        if (fadeOutSeconds >= _fadeOutTime)
            StopLight();
        _seconds += Clock.Delta;
    }

    void StopLight()
    {
        foreach (var material in _materials)
            material.SetFloat(UseRimLight, 0);
        _isPlaying = false;
    }

    /// <summary>Begins to change a property. A material without this property starts from 0.</summary>
    void StartChange(Material material, string name, object value)
    {
        Material.PropertyKind kind;
        Vector4 now;
        Vector4 goal;
        if (value is Color color)
        {
            kind = Material.PropertyKind.Color;
            now = material.HasProperty(name) ? material.GetVector(name) : Vector4.UnitW;
            goal = new(color.R, color.G, color.B, color.A);
        }
        else
        {
            kind = Material.PropertyKind.Float;
            now = new(material.GetFloat(name), 0, 0, 0);
            goal = new((float)value, 0, 0, 0);
        }

        int previous = FindPreviousChange(material, name);
        var original = previous < 0 ? now : _previousChanges[previous].Original;
        _changes.Add(new(material, name, kind, original, now, goal));
    }

    /// <summary>Collects the materials of the new model, because the next unit in this body has its own.</summary>
    void OnModelChanged(bool isLoaded)
    {
        _isPlaying = false;
        _materials = isLoaded ? CollectMaterials(Object) : [];
    }

    /// <summary>Finds the same property in the previous change; -1 if there is none.</summary>
    int FindPreviousChange(Material material, string name)
    {
        for (int i = 0; i < _previousChanges.Count; i++)
            if (_previousChanges[i].Material == material && _previousChanges[i].Name == name)
                return i;
        return -1;
    }

    static object GetValue(Material material, string name) =>
        material.GetPropertyKind(name) == Material.PropertyKind.Color
            ? material.GetColor(name)
            : material.GetFloat(name);

    static float GetFraction(float seconds, float duration) => duration <= 0 ? 1 : Math.Min(seconds / duration, 1);
}
