namespace Engine;

/// <summary>Toggles of which at most one is on.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<ToggleControl> members = [];

    /// <summary>Whether a click on the toggle that is on turns it off.</summary>
    [Authored]
    public bool AllowsNone { get; set; }

    /// <summary>The toggle that is on; none when all are off.</summary>
    public ToggleControl? Chosen
    {
        get
        {
            foreach (ToggleControl member in members)
            {
                if (member.IsOn)
                {
                    return member;
                }
            }
            return null;
        }
    }

    internal void Join(ToggleControl toggle)
    {
        if (members.Contains(toggle))
        {
            return;
        }
        members.Add(toggle);
        if (toggle.IsOn)
        {
            TurnOthersOff(toggle, isTold: true);
        }
    }

    internal void Leave(ToggleControl toggle) => members.Remove(toggle);

    internal void TurnOthersOff(ToggleControl kept, bool isTold)
    {
        foreach (ToggleControl member in members.ToArray())
        {
            if (!ReferenceEquals(member, kept) && member.IsOn)
            {
                member.TurnOff(isTold);
            }
        }
    }
}
