// The framework's global usings apply as well.
global using Brindlemoor.Ads;
global using Brindlemoor.Battles.Rules;
global using Brindlemoor.Characters;
global using Brindlemoor.Events;
global using Brindlemoor.GameFlow;
global using Brindlemoor.Tutorials;
