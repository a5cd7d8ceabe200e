namespace Korvo.Tests.App;

using System.Numerics;
using Korvo.App;
using Korvo.Engine;

/// <summary>How the style of a scene and the player's graphics settings configure the renderer.</summary>
public sealed class RendererSettingsTests()
    : SceneFixture(
        ("Plain.xml", """<Scene><Object is="SceneRendererPipelineInstaller SceneContext"/></Scene>"""),
        (
            "Meadow.xml",
            """
            <Scene>
              <Object is="SceneRendererPipelineInstaller SceneContext"/>
              <Camera is="PostFXSettings" at="0 0 0"/>
              <SceneRendererSettings name="Day">
                <Set field="_distanceSettings">
                  <Item GraphicLevelType="Low" Distance="10" enableShadow="no"/>
                  <Item GraphicLevelType="Medium" Distance="20"/>
                  <Item GraphicLevelType="High" Distance="30"/>
                </Set>
              </SceneRendererSettings>
              <Object name="Later">
                <SceneRendererSettings name="Night" active="no" receiveShadowsOnCharacters="yes" shadowColor="#0000FF">
                  <Set field="_distanceSettings"><Item GraphicLevelType="High" Distance="5"/></Set>
                  <Set field="_rimLightSettings" UseRimLight="yes" RimLightColor="#FF0000"/>
                  <Set field="colorsForCells" ghostColor="#FFFFFF"/>
                </SceneRendererSettings>
              </Object>
            </Scene>
            """
        )
    )
{
    void SetGraphicsLevel(GraphicLevelTypes level) =>
        _pair.GetService<ClientSettingsController>().ChangeSetting(ClientSettingType.GraphicsLevel, (int)level);

    [Theory]
    [InlineData(GraphicLevelTypes.Low, 10, false, false, 0)]
    [InlineData(GraphicLevelTypes.Medium, 20, true, true, 0)]
    [InlineData(GraphicLevelTypes.High, 30, true, true, 2)]
    // The scene has no shadow settings for this level, so those of the default level, High, stay.
    [InlineData(GraphicLevelTypes.EnergySaving, 30, true, false, 0)]
    public void The_graphics_level_sets_shadows_and_antialiasing(
        GraphicLevelTypes level,
        float distance,
        bool hasShadows,
        bool isSmooth,
        int quality
    )
    {
        LoadScene("Meadow");
        SetGraphicsLevel(level);
        Assert.Equal(distance, Shadows.Distance);
        Assert.Equal(hasShadows, Shadows.AreDrawn);
        Assert.Equal(isSmooth, Camera.Main.Antialiasing);
        Assert.Equal(quality, Camera.Main.AntialiasingQuality);
        Assert.Equal(
            level == GraphicLevelTypes.EnergySaving ? 1 : 0,
            _pair.Log.Count(line => line.Contains("Shadow setting for graphic level EnergySaving not found!"))
        );
    }

    [Fact]
    public void Scene_settings_activated_later_apply_at_once_and_survive_a_scene_change()
    {
        var controller = LoadScene("Meadow").Resolve<RendererSettingsController>();
        var figure = new Material("figure");
        figure.SetFloat("_UseRimLight", 0);
        Assert.Equal(0, Shadows.GetShaderParameters(isCharacter: true).W);
        Assert.Equal(default, figure.Surface.Rim);

        SceneObject.Find("Later").FindDescendant("Night").SetActive(true);
        // "Night" has blue shadows up to a distance of 5, white ghosts, and a red light at the edges. The scale 5 and the
        // power 6 of this light are the defaults.
        Assert.Equal(new Vector4(0, 0, 1, 5), Shadows.GetShaderParameters(isCharacter: true));
        Assert.Equal(Color.White, controller.GetCellsColors()._ghostColor);
        Assert.Equal(new Vector4(5, 0, 0, 6), figure.Surface.Rim);

        // This scene has no settings, which is logged.
        _pair.Log.Clear();
        LoadScene("Plain");
        SetGraphicsLevel(GraphicLevelTypes.Low);
        Assert.Equal(5, Shadows.Distance);
        Assert.Contains(
            "Scene renderer setting not found!",
            Assert.Single(_pair.Log, line => line.StartsWith("HARDWARE"))
        );
    }
}
