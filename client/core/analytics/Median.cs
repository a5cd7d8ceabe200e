namespace Korvo.Core.Analytics;

/// <summary>Collects samples, and calculates their median for each report.</summary>
sealed class Median
{
    readonly List<double> _samples = [];

    public int Count => _samples.Count;

    public void Add(double sample) => _samples.Add(sample);

    /// <summary>
    /// Returns the median and clears the samples. If there are fewer than two, returns 0 and keeps them for the next
    /// report.
    /// </summary>
    public double TakeMedian()
    {
        if (_samples.Count < 2)
            return 0;
        _samples.Sort();
        int middle = _samples.Count / 2;
        double median = _samples.Count % 2 == 1 ? _samples[middle] : (_samples[middle - 1] + _samples[middle]) / 2;
        _samples.Clear();
        return median;
    }
}
