#!/usr/bin/env python3
"""Checks how the folders below src/ use each other, and that screens draw text only with our controls.

The ground is a row: each folder includes only itself and those named before it. So are the features' services,
which include no screen. A screen may include any service, but of other features' screens only those that LENT_SCREENS
gives it: screens open each other by view name. Only src/app and src/client know everything. Tests are free.
"""
import os
import re
import sys

GROUND = ['engine', 'platform', 'foundation', 'state', 'board', 'ui', 'http', 'game_records', 'net']
FEATURES = ['telemetry', 'login', 'players', 'chat', 'game', 'analysis', 'game_view', 'live', 'problems',
            'problems_versus', 'records', 'service_desk', 'hall']
SHARED = ['chat', 'analysis', 'game_view']  # whose screens all may use; among themselves, those before them
LENT_SCREENS = {feature: SHARED[:SHARED.index(feature)] if feature in SHARED else SHARED for feature in FEATURES}
LENT_SCREENS['problems_versus'] = SHARED + ['problems']
LENT_SCREENS['service_desk'] = SHARED + ['live']
ROOT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', 'src')

# Qt's own text controls take a player's name for HTML; ours show it as typed.
BARE_TEXT = re.compile(r'^\s*(?:\w+\.)?(Text|Label|TextEdit|TextArea|TextField|TextInput|Button|ToolButton|TabButton|'
                       r'CheckBox|RadioButton|ComboBox|ItemDelegate|MenuItem|GroupBox)\s*\{', re.M)


def is_screen(path):
    """A feature keeps its screens in its folder view/; game_view is all screens."""
    return '/view/' in path or path.startswith('game_view/')


def is_test(path):
    return path.endswith(('_test.cpp', '_bench.cpp')) or '/with_service/' in path or '/test_' in path


def include_error(source, target):
    here, there = source.split('/')[0], target.split('/')[0]
    if here in FEATURES and there in FEATURES and is_screen(target) and not is_screen(source):
        return 'a service includes a screen'
    if here == there or target.endswith('.pb.h') or here in ('client', 'app'):
        return None
    if there in GROUND:
        if here in GROUND and GROUND.index(there) > GROUND.index(here):
            return 'the ground folder %s includes %s, which comes after it' % (here, there)
        return None
    if there in FEATURES:
        if here in GROUND:
            return 'the ground includes the feature %s' % there
        if not is_screen(source) and FEATURES.index(there) > FEATURES.index(here):
            return 'a service of %s includes %s, which comes after it' % (here, there)
        if is_screen(target) and there not in LENT_SCREENS[here]:
            return 'a screen of another feature is included; open it by its view name'
    if there in ('client', 'app'):
        return 'only main() knows %s' % there
    return None


def main():
    errors = []
    for folder, _, names in os.walk(ROOT):
        for name in names:
            path = os.path.join(folder, name)
            source = os.path.relpath(path, ROOT)
            if name.endswith(('.h', '.cpp')) and not is_test(source):
                text = open(path, encoding='utf8').read()
                for match in re.finditer(r'^#include "([^"]+/[^"]+)"', text, re.M):
                    error = include_error(source, match.group(1))
                    if error:
                        errors.append('src/%s: %s (%s)' % (source, error, match.group(1)))
            elif name.endswith('.qml') and not source.startswith('ui/'):
                for match in BARE_TEXT.finditer(open(path, encoding='utf8').read()):
                    errors.append('src/%s: a bare %s; use the control of Client.Kit' % (source, match.group(1)))
    print(*sorted(set(errors)), sep='\n', end='\n' if errors else '')
    sys.exit(bool(errors))


if __name__ == '__main__':
    main()
