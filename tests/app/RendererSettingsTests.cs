/*
 * Loads small scenes written as XML and checks what they do to Shadows, Camera.Main and the
 * surface of a material. "Meadow" starts with the active settings "Day" and also contains the
 * inactive "Night", while "Plain" has no settings. The tests load a scene first and then change
 * the graphics level or call ActivateNight, so the change must reach a scene that is already
 * running.
 */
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

    /// <summary>
    /// "Day" turns shadows off for Low, yet its distance of 10 still applies. The antialiasing has
    /// no entry in those distance settings and follows from the level.
    /// </summary>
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
        // The exact count also fails if the message is logged repeatedly, or for a level that the
        // scene does list.
        Assert.Equal(
            level == GraphicLevelTypes.EnergySaving ? 1 : 0,
            _pair.Log.Count(line => line.Contains("Shadow setting for graphic level EnergySaving not found!"))
        );
    }

    [Fact]
    public void Scene_settings_activated_later_apply_at_once()
    {
        var controller = LoadScene("Meadow").Resolve<RendererSettingsController>();
        // W holds the shadow distance. It is 0 for characters here, because "Day" does not let
        // them receive shadows.
        Assert.Equal(0, Shadows.GetShaderParameters(isCharacter: true).W);

        // The settings "Night" have blue shadows on characters, and white cells under ghosts.
        ActivateNight();
        var blue = new Vector3(0, 0, 1);
        Assert.Equal(new Vector4(blue, NightShadowDistance), Shadows.GetShaderParameters(isCharacter: true));
        Assert.Equal(Color.White, controller.GetCellsColors()._ghostColor);
    }

    [Fact]
    public void A_figure_without_its_own_rim_light_shows_that_of_the_scene()
    {
        LoadScene("Meadow");
        var figure = new Material("figure");
        figure.SetFloat("_UseRimLight", 0); // It has none of its own.
        // "Day" has no rim light either, so there is nothing to fall back on yet.
        Assert.Equal(default, figure.Surface.Rim);

        // The scene settings "Night" make the light red, and leave its scale and power at their defaults.
        ActivateNight();
        const float defaultScale = 5;
        const float defaultPower = 6;
        var red = new Vector3(1, 0, 0);
        // Red (1, 0, 0) times the scale 5, followed by the power, gives (5, 0, 0, 6).
        Assert.Equal(new Vector4(red * defaultScale, defaultPower), figure.Surface.Rim);
    }

    /// <summary>
    /// Must equal the Distance of the High item in "Night".
    /// </summary>
    const float NightShadowDistance = 5;

    /// <summary>
    /// Reaches the inactive "Night" by way of its active parent "Later".
    /// </summary>
    static void ActivateNight() => SceneObject.Find("Later").FindDescendant("Night").SetActive(true);

    [Fact]
    public void A_scene_without_settings_is_logged_and_keeps_the_shadows_of_the_last_one()
    {
        LoadScene("Meadow");
        ActivateNight();

        LoadScene("Plain");
        SetGraphicsLevel(GraphicLevelTypes.Low); // Has no effect in this scene.
        // The 5 of "Night" must survive both the change of scene and the change to Low, for which
        // "Day" would give 10.
        Assert.Equal(NightShadowDistance, Shadows.Distance);
        // Single also makes sure that there is just one such line, and hands it on to Contains.
        Assert.Contains(
            "Scene renderer setting not found!",
            Assert.Single(_pair.Log, line => line.StartsWith("HARDWARE"))
        );
    }
}
