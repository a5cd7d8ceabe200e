namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Part of an effect. It lights up the outline of the affected unit.</summary>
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

    /// <summary>The seconds in which the light fades in.</summary>
    [Authored]
    float _setRimLightTime;

    /// <summary>The seconds for which the light stays on.</summary>
    [Authored]
    float _rimLightTime;

    /// <summary>The seconds in which the light fades out.</summary>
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
            .GetComponentInParent<UnitBaseShaderHelper>()
            ?.RimLightAnimation(_settings, _setRimLightTime, _rimLightTime, _removeRimLightTime);
}
