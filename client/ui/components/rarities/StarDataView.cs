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
        int glowingCount = Math.Min(stars, _emptyStars.Count);
        // The next star is filled as well, but does not glow.
        int filledCount = _showStarLevelUp ? Math.Min(stars + 1, _emptyStars.Count) : glowingCount;
        foreach (var (index, star) in _emptyStars.Index())
            star.SetActive(index >= filledCount);
        foreach (var (index, glow) in _glowStars.Index())
            glow.SetActive(index < glowingCount);
        foreach (var (index, star) in _fillStars.Index())
        {
            star.SetActive(index < filledCount);
            bool isNextStar = index == stars;
            if (_showStarLevelUp)
                star.Transform.LocalScale = isNextStar ? bigScale : normalScale;
        }
    }
}
