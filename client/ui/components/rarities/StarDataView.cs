namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Shows a number of stars. It can also show the next star, larger and without the glow.</summary>
public sealed class StarDataView : AbstractDataView
{
    [Authored("showsNext")]
    bool _showStarLevelUp;

    [Authored("empty")]
    List<SceneObject> _emptyStars = [];

    [Authored("glows")]
    List<SceneObject> _glowStars = [];

    [Authored("filled")]
    List<SceneObject> _fillStars = [];
    Vector3 normalScale = Vector3.One;
    Vector3 bigScale = new(1.33f);

    protected override void SetOutput(object obj)
    {
        if (obj == null)
            return;
        int stars = Convert.ToInt32(obj);
        int next = _showStarLevelUp ? stars : -1;
        int shown = Math.Min(_showStarLevelUp ? stars + 1 : stars, _emptyStars.Count);
        foreach (var (place, star) in _emptyStars.Index())
            star.SetActive(place >= shown);
        foreach (var (place, glow) in _glowStars.Index())
            glow.SetActive(place < shown && place != next);
        foreach (var (place, star) in _fillStars.Index())
        {
            star.SetActive(place < shown);
            if (_showStarLevelUp)
                star.Transform.LocalScale = place == next ? bigScale : normalScale;
        }
    }
}
