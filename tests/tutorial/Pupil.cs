namespace Korvo.Tests.Tutorial;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Tutorial;

/// <summary>A player who knows nothing, and presses whatever the hand or a frame shows him.</summary>
/// <param name="album">The name under which each hint is pictured; null for no pictures.</param>
sealed class Pupil(Driver game, string album = null)
{
    const int Patience = 40;

    readonly List<string> _pressed = [];

    public TutorialObject Overlay => game.Get<SpecialReactiveProperty<TutorialObject>>().Value;

    /// <summary>The names of what he has pressed.</summary>
    public IReadOnlyList<string> Pressed => _pressed;

    /// <summary>Where he is to press, in pixels; null while nothing is shown.</summary>
    public Vector2? Shown
    {
        get
        {
            if (!Overlay.IsActiveAndEnabled) return null;
            var hand = Overlay.HandPointer;
            if (hand.Get<CanvasGroup>().Alpha > 0.5f) return UiSpace.ToScreen(hand.Transform.Position);
            var frame = SceneObject.FindAll<TutorialSelector>().FirstOrDefault(selector => selector.IsActiveAndEnabled)?.Object;
            return frame == null ? null : UiSpace.ToScreen(frame.Transform.ToWorld(new(frame.Rect.Rect.Center, 0)));
        }
    }

    /// <summary>The button that lies there, below the overlay.</summary>
    public string ShownName => Shown is { } place ? NameOf(place) : null;

    string NameOf(Vector2 place)
    {
        var hits = new List<UiHit>();
        UiEvents.RaycastAll(place, hits);
        hits.RemoveAll(hit => hit.Object.Transform.IsChildOf(Overlay.Transform));
        return hits.Count == 0 ? null : (hits[0].Object.GetUp<Button>()?.Object ?? hits[0].Object).Name;
    }

    public Pupil Follow(Func<bool> isDone)
    {
        for (int tries = 0; !isDone(); tries++)
        {
            if (tries == Patience) throw new PlayException($"The tutorial leads nowhere: {string.Join(", ", _pressed)}", Sight.Describe());
            if (Shown is not { } place)
            {
                if (Sight.Find("onward").Length > 0) game.Tap("onward");
                game.Wait(TimeSpan.FromSeconds(1));
                continue;
            }
            _pressed.Add(NameOf(place));
            if (album != null) game.See($"Lesson {album} {_pressed.Count}");
            game.Tap(place).Wait(TimeSpan.FromSeconds(0.5));
        }
        return this;
    }
}
