namespace Kit;

/// <summary>Covers the page and takes its taps while something is awaited: the waiting balls and one sentence.</summary>
public class Cover : Widget;
