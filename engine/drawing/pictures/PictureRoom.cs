namespace Korvo.Engine;

/// <summary>
/// How many bytes of drawn pictures are worth keeping. A larger window has larger ones, but beyond 1920 x 1080 more room
/// makes nothing faster.
/// </summary>
static class PictureRoom
{
    const long Most = 128 << 20;

    /// <param name="windows">So many times the pictures would fill the window.</param>
    public static long For(long windows, int width, int height) =>
        Math.Min(windows * width * height * sizeof(int), Most);
}
