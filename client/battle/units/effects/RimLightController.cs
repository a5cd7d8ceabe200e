namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Stands on an effect, and lets the outline of the fighter on whom that is put light up.</summary>
public sealed class RimLightController : Component
{
    [Authored]
    Color _rimLightColor = Color.White;
    float _rimLightSize = 1;
    float _rimLightBlend = 1;

    [Authored]
    float _rimLightScale = 1;

    [Authored]
    float _rimLightPower = 1;

    /// <summary>Seconds in which the light comes.</summary>
    [Authored]
    float _setRimLightTime;

    /// <summary>Seconds for which it stays.</summary>
    [Authored]
    float _rimLightTime;

    /// <summary>Seconds in which it goes.</summary>
    [Authored]
    float _removeRimLightTime;

    Dictionary<string, object> _settings;

    protected override void Created() =>
        _settings = new()
        {
            ["_RimLightColor"] = _rimLightColor,
            ["_RimLightSize"] = _rimLightSize,
            ["_RimLightBlend"] = _rimLightBlend,
            ["_RimLightScale"] = _rimLightScale,
            ["_RimLightPower"] = _rimLightPower,
        };

    protected override void OnEnabled() =>
        Object
            .GetUp<UnitBaseShaderHelper>()
            ?.RimLightAnimation(_settings, _setRimLightTime, _rimLightTime, _removeRimLightTime);
}
