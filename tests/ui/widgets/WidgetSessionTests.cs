/*
 * Plays short sessions of a new game and checks two shared widgets by their positions on the
 * screen. Each test works inside the callback that it gives to Run: it moves the pointer or drags
 * the town, and then compares positions. The class belongs to the single-client collection, so
 * xUnit doesn't run it in parallel with the other classes there, which use the same static view
 * lookup and pointer.
 */
namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Presentation;
using Korvo.UI;

/// <summary>Sessions with widgets that many screens share.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class WidgetSessionTests
{
    [Fact]
    public void The_tooltip_of_a_currency_appears_below_its_counter() =>
        PlaySession.New.Run(game =>
        {
            var counter = View.Find("CurrencyScreenView").Object.GetComponentInChildren<TooltipSpawner>(false);
            PlayerInput.MovePointer(Driver.GetScreenPoint(counter.Object));
            // The pointer's new place takes effect only while the session is stepped, so the text
            // is looked for after these 60 steps.
            game.Pair.Step(60);
            game.ExpectVisible(
                    (
                        (Korvo.Game.DTO.ItemBase)counter.Object.GetComponentInParent<SubDataViewModel>().Object
                    ).LocalizedDescription
                )
                .CheckScreen("Widgets tooltip");
            // A smaller Y is lower here, so the tooltip must have the smaller one.
            Assert.True(
                counter.Object.GetComponentInChildren<TooltipWidget>().Transform.Position.Y
                    < counter.Transform.Position.Y
            );
            PlayerInput.MovePointer(default);
            game.Pair.Step(60);
            Assert.False(counter.IsOpen);
        });

    [Fact]
    public void A_label_stays_over_its_building_while_the_town_is_dragged() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var label = new SceneObject(
                "label",
                game.GetService<SpecialReactiveProperty<SceneCanvas>>().Value.Transform,
                isUi: true
            );
            // With both anchors at zero, the label hangs on a single point and isn't stretched
            // with its parent.
            label.Rect.AnchorMax = default;
            label.Rect.AnchorMin = default;
            var (key, pivot) = game.GetService<SpecialReactiveProperty<CityPivotsData>>().Value.PivotsData.First();
            label.AddComponent<SetPositionDataView>().SetData(key);
            game.Drag(new Vector2(640, 200), new Vector2(540, 200));
            var seen = SceneObject
                .FindActiveComponents<CameraDirector>()[0]
                .UsedCamera.WorldToScreen(pivot.GetBuildingNamePosition());
            // The building's point is projected after the drag, so a label that had kept its old
            // place would miss it as soon as the town had moved by more than one unit.
            Assert.InRange(Vector2.Distance(new(seen.X, seen.Y), UiSpace.ToScreen(label.Transform.Position)), 0, 1);
        });
}
