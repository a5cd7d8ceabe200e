namespace Korvo.Workshop;

using SkiaSharp;

/// <summary>
/// Compares cached scenery with freshly drawn scenery. Both values are the fraction of pixels with a visible
/// difference.
/// </summary>
/// <param name="MovingDifference">While everything was moving.</param>
/// <param name="StillDifference">After everything had stood still for a moment.</param>
public sealed record SceneryComparison(double MovingDifference, double StillDifference)
{
    const int Frames = 30;

    /// <summary>The smallest visible difference of a colour channel, from 0 to 255.</summary>
    const int MinVisibleDifference = 6;

    static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1 / 50.0);

    /// <summary>Saves three pictures: "NAME moving", "NAME still" and "NAME anew".</summary>
    public static SceneryComparison Capture(Driver game, string screenshotName)
    {
        using var moving = CaptureFrames("moving", FrameTime);
        using var uncached = CaptureUncached();
        using var still = CaptureFrames("still", TimeSpan.Zero);
        return new(GetChangedFraction(moving, uncached), GetChangedFraction(still, uncached));

        SKBitmap CaptureFrames(string suffix, TimeSpan frame, int frames = Frames)
        {
            string file = Path.Combine(game.PictureFolder, $"{screenshotName} {suffix}.png");
            game.RunWithDrawing(() =>
            {
                for (int i = 1; i < frames; i++)
                    game.Pair.StepClient(frame);
                game.Pair.ScreenCapture.SaveNextFrame(file);
                game.Pair.StepClient(frame);
            });
            return SKBitmap.Decode(file);
        }

        SKBitmap CaptureUncached()
        {
            game.Pair.ScreenCapture.World.CachesScenery = false;
            try
            {
                return CaptureFrames("anew", TimeSpan.Zero, frames: 1);
            }
            finally
            {
                game.Pair.ScreenCapture.World.CachesScenery = true;
            }
        }
    }

    static double GetChangedFraction(SKBitmap one, SKBitmap other)
    {
        var a = one.Pixels;
        var b = other.Pixels;
        int different = 0;
        for (int i = 0; i < a.Length; i++)
            if (
                Math.Abs(a[i].Red - b[i].Red) >= MinVisibleDifference
                || Math.Abs(a[i].Green - b[i].Green) >= MinVisibleDifference
                || Math.Abs(a[i].Blue - b[i].Blue) >= MinVisibleDifference
            )
                different++;
        return (double)different / a.Length;
    }
}
