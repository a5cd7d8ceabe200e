namespace KorvoGame.CityScene;

using System.Numerics;
using Korvo;
using Korvo.Engine;

/// <summary>Passes the settings for clouds and the season to all materials.</summary>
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
        Material.SetGlobalFloat("_Winter", meteoState); // the season
        Material.SetGlobalFloat("_ShadowStrength", environmentData.shadowStrength);
    }
}

public sealed class EnvironmentData
{
    [Optional]
    public Sprite cloudsTexture;

    [Optional]
    public Sprite snowTexture;

    /// <summary>The number of cloud textures per metre.</summary>
    [Authored]
    public Vector2 cloudTextureScale;

    /// <summary>The speed of the clouds' shadows, from 0 to 1.</summary>
    [Authored]
    public float cloudSpeed;

    /// <summary>The darkness of the clouds' shadows, from 0 to 1.</summary>
    [Authored]
    public float shadowStrength;
}
