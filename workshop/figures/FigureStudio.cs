/*
 * Turns character ids and items into model strings, loads these as figures through the client's
 * own services, and renders them to PNG bytes. A string from CreateModelString goes to LoadFigure,
 * and the loader it returns goes to RenderFigures. RenderPortrait takes a separate path: it hands
 * the work to the client's photo studio and lends it a model on request. Results arrive in
 * callbacks, so the loading methods wait on the pair until a local flag is set.
 */
namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using Korvo.Settings.Models;
using Korvo.UnitAvatarMaking;

/// <summary>Builds figures as the game does, in a client that shows the town, and takes pictures of them.</summary>
public sealed class FigureStudio(ClientServerPair pair)
{
    /// <summary>
    /// The figures are moved to this layer and the camera renders no other, which keeps the town
    /// out of the pictures.
    /// </summary>
    const string FigureLayer = "FittingRoom";
    /// <summary>
    /// LoadFigure places figures here and RenderFigures aims its camera relative to this point, so
    /// both depend on the same value.
    /// </summary>
    static readonly Vector3 FigurePosition = new(0, 200, 0);

    ClientConfigs Configs => pair.GetService<SpecialReactiveProperty<ClientConfigs>>().Value;

    public static BattleVisualDto CreateItem(string id, Rarity rarity = Rarity.Common) =>
        new() { ModelVisualId = id, Rarity = rarity };

    /// <summary>The model string of a hero with these items, or of any other character.</summary>
    public string CreateModelString(string id, params BattleVisualDto[] equippedItems) =>
        CreateModelString(id, new AdditionalUnitLoadSettings(), equippedItems);

    public string CreateModelString(
        string id,
        AdditionalUnitLoadSettings options,
        params BattleVisualDto[] equippedItems
    )
    {
        var constructor = pair.GetService<ModelConstructor>();
        // An id found among the configured characters is a hero, whose string includes the items.
        // For any other id the items are ignored, and of the options LODLevel alone is used.
        if (Configs.Characters.GetCharacter(id) is { } hero)
            return constructor.GetUnitBattleModelString([.. equippedItems], out _, hero, options);
        constructor.GetUnitModelString(id, out string model, out _, options.LODLevel);
        return model;
    }

    /// <summary>Loads a figure, and waits until it is animated.</summary>
    public DummyLoader LoadFigure(string model, bool isWoman = false, ModelType view = ModelType.City)
    {
        bool isLoaded = false;
        var loader = pair.GetService<ModelLoader>()
            .GetModel(
                view,
                AnimationConst.GetAnimForWoman(isWoman),
                model,
                new InstantiationParameters(FigurePosition, Quaternion.Identity),
                _ => isLoaded = true
            );
        pair.WaitUntil(() => isLoaded, "the figure " + model);
        // The figure's object is used after the first wait, because the model must be loaded
        // before its animations can be initialized. These become ready separately, hence the
        // second wait.
        var moves = loader.DummyObject.GetComponent<AnimatorControllerLoader>();
        moves.Initialize();
        pair.WaitUntil(() => moves.IsAnimatorReady.Value, "the animations of " + model);
        return loader;
    }

    /// <summary>Renders the figure in its current pose, as a PNG file.</summary>
    /// <param name="yaw">The angle by which the figure is turned away, in degrees.</param>
    public static byte[] RenderFigures(
        DummyLoader figure,
        int width,
        int height,
        float yaw = 20,
        float visibleHeight = 2.5f
    ) => RenderFigures([figure], width, height, yaw, visibleHeight);

    public static byte[] RenderFigures(DummyLoader[] figures, int width, int height, float yaw, float visibleHeight)
    {
        // The figures stay on this layer after the picture is taken.
        foreach (var figure in figures)
            figure.DummyObject.SetLayerRecursively(LayerNames.GetLayer(FigureLayer));
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        using var target = new RenderTexture(width, height);
        camera.TargetTexture = target;
        camera.CullingMask = LayerNames.GetMask(FigureLayer);
        camera.Background = default;
        camera.Fov = 20;
        camera.Lighting = ModelView.StudioLighting;

        // With a visibleHeight of 2.5 the centre is 1.125 above the figure's position, so the
        // picture spans from about 0.125 below that position to 2.375 above it.
        var centre = FigurePosition + Vector3.UnitY * visibleHeight * 0.45f;
        // Half of the field of view is 10 degrees, and 1 / (2 * tan 10°) is about 2.84, so a
        // height of 2.5 needs a distance of 7.1. The factor holds for a Fov of 20 and must change
        // with it.
        float distance = visibleHeight * 2.84f; // From here, the camera sees just this height.
        // The figure itself is not rotated. The camera moves around the centre by the negated yaw
        // instead.
        camera.Transform.Position =
            centre + Vector3.Transform(Vector3.UnitZ * distance, Angles.FromEuler(new(-8, -yaw, 0)));
        camera.Transform.LookAt(centre);
        camera.Render();
        using var picture = target.ToSprite("figure");
        camera.Object.Destroy();
        return picture.ToPng();
    }

    /// <summary>Lets the client's photo studio create a portrait, and waits for it. Null if that fails.</summary>
    public PhotoResult RenderPortrait(AvatarSourceData source)
    {
        var result = default(PhotoResult);
        var isOver = false;
        var loadedModel = default(DummyLoader);
        pair.GetService<SpecialReactiveProperty<PhotoStudioFacade>>()
            .Value.GetAvatar(
                source,
                LendModel,
                photo =>
                {
                    result = photo;
                    isOver = true;
                },
                _ => isOver = true
            );
        // Either callback ends the wait. After the error callback, the result still has its
        // default value.
        pair.WaitUntil(() => isOver, "the portrait");
        // Released after the wait, because the studio needs the model until the photo is done.
        // There is nothing to release if it did not ask for one.
        loadedModel?.ReleaseModel();
        return result;

        bool LendModel(string model, Action<bool, SceneObject> loaded)
        {
            // Failure also calls back, with a null object, so that the studio gets an answer in
            // both cases. The loader is kept in the outer variable for the release at the end.
            loadedModel = pair.GetService<ModelLoader>()
                .GetModel(
                    ModelType.Avatar,
                    source.AnimatorOverride,
                    model,
                    ModelLoadData.HiddenPosition,
                    loader => loaded(false, loader.DummyObject),
                    onError: () => loaded(false, null)
                );
            return true;
        }
    }
}
