/*
 * Pairs the studio's lights with the preset's light settings by their index in the two lists, so
 * reordering either list changes which light gets which values.
 */
namespace Korvo.UnitAvatarMaking;

/// <summary>Applies the light settings of a portrait, and disables the lights that are not needed.</summary>
public sealed class PhotoLighter(List<PhotoLight> lights)
{
    public void SetLights(PhotoRequest request, Action setLightsComplete)
    {
        foreach (var (i, light) in lights.Index())
        {
            // Null if the preset has no light data or has fewer settings than there are lights;
            // with two settings, the third light is switched off.
            var wanted = request.PhotoSettings.LightData?.LightSettings.ElementAtOrDefault(i);
            light.Enabled = wanted != null;
            if (wanted == null)
                continue;
            light.Transform.LocalPosition = wanted.Position;
            light.Transform.LocalEuler = wanted.Rotation;
            light.Type = wanted.LightType;
            light.Intensity = wanted.Intesity;
            light.Color = wanted.LightColor;
            light.Range = wanted.Range;
        }
        setLightsComplete();
    }
}
