namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Stands on an effect, and lets the outline of the fighter on whom that is put light up.</summary>
public sealed class RimLightController : Component
{
    Color _rimLightColor = Color.White;
    float _rimLightSize = 1, _rimLightBlend = 1, _rimLightScale = 1, _rimLightPower = 1;

    /// <summary>Seconds in which it comes, stays and goes.</summary>
    float _setRimLightTime, _rimLightTime, _removeRimLightTime;

    public float Duration => _setRimLightTime + _rimLightTime + _removeRimLightTime;

    protected override void OnEnabled() => Object.GetUp<UnitBaseShaderHelper>()?.StartRimLight(this);

    public void ApplyTo(Material material, float seconds)
    {
        float strength = seconds >= Duration ? 0
            : seconds < _setRimLightTime ? seconds / _setRimLightTime
            : Math.Min(1, (Duration - seconds) / _removeRimLightTime);
        material.SetColor("_RimLightColor", _rimLightColor);
        material.SetFloat("_RimLightSize", _rimLightSize);
        material.SetFloat("_RimLightBlend", _rimLightBlend);
        material.SetFloat("_RimLightScale", _rimLightScale * strength);
        material.SetFloat("_RimLightPower", _rimLightPower);
    }
}
