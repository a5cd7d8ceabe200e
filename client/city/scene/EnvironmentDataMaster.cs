namespace KorvoGame.CityScene;

using System.Numerics;
using Korvo;
using Korvo.Engine;

/// <summary>Tells all materials what the sky and the season are like.</summary>
public sealed class EnvironmentDataMaster : Component
{
    [Authored]
    public EnvironmentData environmentData = new();

    /// <summary>The season, from -1 to 1.</summary>
    [Unused]
    public float meteoState;

    public Vector4 textureScaleTransform => new(environmentData.cloudTextureScale, 0, 0);

    protected override void Started() => SendGlobalShaderData();

    public void SendGlobalShaderData()
    {
        Material.SetGlobalTexture("_CloudTexture", environmentData.cloudsTexture);
        Material.SetGlobalTexture("_SnowTexture", environmentData.snowTexture);
        Material.SetGlobalVector("_CloudTexture_ST", textureScaleTransform);
        Material.SetGlobalFloat("_CloudSpeed", environmentData.cloudSpeed);
        Material.SetGlobalFloat("_Winter", meteoState);
        Material.SetGlobalFloat("_ShadowStrength", environmentData.shadowStrength);
    }
}

public sealed class EnvironmentData
{
    [Optional]
    public Sprite cloudsTexture;

    [Optional]
    public Sprite snowTexture;

    /// <summary>Clouds to a metre.</summary>
    [Authored]
    public Vector2 cloudTextureScale;

    /// <summary>From 0 to 1: how fast the shadows of clouds drift over the scenery.</summary>
    [Authored]
    public float cloudSpeed;

    /// <summary>From 0 to 1: how dark the shadows of clouds are.</summary>
    [Authored]
    public float shadowStrength;
}
