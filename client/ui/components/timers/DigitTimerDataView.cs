namespace Korvo.UI;

using System.Globalization;
using Korvo.Engine;

/// <summary>Shows a number of seconds with an image for each digit, and counts it down or up.</summary>
public sealed class DigitTimerDataView : AbstractDataView
{
    /// <summary>The images for the digits, from left to right.</summary>
    [Authored]
    List<ImageComponent> _images = [];

    [Authored("up")]
    bool _isNeedIncreaseTime;

    [Authored("digits")]
    string _digitKeyPreffix = "";

    /// <summary>The time from the data, despite the name.</summary>
    TimeSpan elapsedTime;

    /// <summary>When the data was received.</summary>
    DateTimeOffset timestamp;
    IDisposable _ticker;

    public static List<int> GetDigits(int number) =>
        [.. number.ToString(CultureInfo.InvariantCulture).Select(digit => digit - '0')];

    public string GetDigitSprite(int digit) => _digitKeyPreffix + digit;

    protected override void Created()
    {
        // Without a crossfade, the old digit stays visible until the new one has loaded.
        _images.ForEach(image => image.SetCrossfadeMode(crossfadeOnlyIfSpriteIsNull: true));
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        if (obj == null)
            return;

        int seconds = Convert.ToInt32(obj, CultureInfo.InvariantCulture);
        elapsedTime = TimeSpan.FromSeconds(seconds);
        timestamp = Clock.WallClock.GetUtcNow();
        _ticker?.Dispose();
        Refresh();

        bool isRunning = _isNeedIncreaseTime || seconds > 0;
        if (isRunning)
            _ticker = Clock.Every(1, Refresh, this, unscaled: true);
    }

    void Refresh()
    {
        var passed = Clock.WallClock.GetUtcNow() - timestamp;
        var time = _isNeedIncreaseTime ? elapsedTime + passed : elapsedTime - passed;
        float seconds = (float)time.TotalSeconds;
        if (seconds < 0)
            _ticker?.Dispose();
        var digits = GetDigits((int)MathF.Round(Math.Max(0, seconds)));
        for (int i = 0; i < _images.Count; i++)
        {
            _images[i].Object.SetActive(i < digits.Count);
            if (i < digits.Count)
                _images[i].SetOutput(GetDigitSprite(digits[i]));
        }
    }
}
